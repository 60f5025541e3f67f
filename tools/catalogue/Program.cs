/*
 * Runs the catalogue compiler from the command line; exits with 0 for success, 1 for problems, 2
 * for wrong usage.
 */
using Sixfold.Catalogue;

if (args.Length is not (1 or 2))
{
    Console.Error.WriteLine("usage: catalogue CONTENT [OUTPUT]\nChecks the tables in CONTENT/Catalogue; with OUTPUT it writes DB/game.db and DB/db_ver.txt there.");
    return 2;
}

return CatalogueCompiler.Run(Path.GetFullPath(args[0]), args.ElementAtOrDefault(1), Console.Out, Console.Error) ? 0 : 1;
