// The databases and settings are reached through static owners, as one program has one player.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
