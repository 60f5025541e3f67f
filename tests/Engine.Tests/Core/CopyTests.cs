/*
 * Copies a component whose fields hold different kinds of value: a shared class, structs, an
 * array, a cycle, an event, and objects inside and outside the copied one. Card carries these
 * fields, and the test changes the original after Copy to show what the two still share.
 */
namespace Sixfold.Engine.Tests;

/// <summary>What a living object holds, taken over by its copy.</summary>
public sealed class CopyTests
{
    [Fact]
    public void Plain_data_is_copied_and_what_has_a_life_of_its_own_is_shared()
    {
        using var test = new TestWorld();
        var owner = new SceneObject("Card");
        var icon = new SceneObject("Icon", owner.Transform);
        var outside = new SceneObject("Outside");
        var card = owner.Add<Card>();
        var row = new Row(new object()) { name = "AK" };
        row.upgrades = [row];
        card.row = row;
        card.price = new Price { icon = icon, amount = 5 };
        card.size = new Size(3);
        card.prices = [card.price, new Price { icon = outside }];
        card.loop = new Loop();
        // The loop closes on itself, so a copier that did not remember what it has already copied
        // would never end here.
        card.loop.next = card.loop;
        card.onClick.Add(() => throw new InvalidOperationException("listeners stay with the original"));

        var copy = card.Copy();
        // Cleared only after copying: were the array shared, copy.prices[0].icon would now be null
        // and differ from copy.price.icon.
        card.prices[0].icon = null;

        Assert.Same(row, copy.row);
        Assert.Equal(("Icon", 5, 3), (copy.price.icon!.Name, copy.price.amount, copy.size.Width));
        // Icon lies below the copied object, so the reference moves to its copy; Outside does not
        // and stays the same object.
        Assert.Same(copy.Owner, copy.price.icon.Transform.Parent!.Owner);
        Assert.Same(copy.price.icon, copy.prices[0].icon);
        Assert.Same(outside, copy.prices[1].icon);
        Assert.NotSame(card.loop, copy.loop);
        Assert.Same(copy.loop, copy.loop!.next);
        // Had the listener come along, its exception would either leave Invoke or land in
        // test.Errors, and both fail the test.
        copy.onClick.Invoke();
        Assert.DoesNotContain(test.Errors, e => e.Contains("listeners stay"));
    }

    private sealed class Card : Component
    {
        public readonly GameEvent onClick = new();
        public Row? row;
        public Price price;
        public Size size;
        public Price[] prices = [];
        public Loop? loop;
    }

    /// <summary>A row of a database: knows its table, and others know it.</summary>
    private sealed class Row
    {
        public string name = "";
        public Row[] upgrades = [];
        internal readonly object? table;

        public Row(object table) => this.table = table;

        private Row() { }
    }

    private struct Price
    {
        public SceneObject? icon;
        public int amount;
    }

    private readonly struct Size(int width)
    {
        public int Width => width;
    }

    private sealed class Loop
    {
        public Loop? next;
    }
}
