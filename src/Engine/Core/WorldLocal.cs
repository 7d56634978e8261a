namespace Gridwise.Engine;

/// <summary>A variable with a separate value in each world. Store it in a static readonly field, in place of a static variable.</summary>
public sealed class WorldLocal<T>(Func<T> first)
{
    private readonly int index = World.NewSlot();

    public WorldLocal()
        : this(() => default!) { }

    public T Value
    {
        get
        {
            ref var slot = ref World.Current.Slot(index);
            if (slot is Box box)
                return box.Value;
            var made = new Box { Value = first() };
            World.Current.Slot(index) = made;
            return made.Value;
        }
        set
        {
            ref var slot = ref World.Current.Slot(index);
            if (slot is Box box)
                box.Value = value;
            else
                slot = new Box { Value = value };
        }
    }

    private sealed class Box : IDisposable
    {
        public required T Value;

        public void Dispose() => (Value as IDisposable)?.Dispose();
    }
}
