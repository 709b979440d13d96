namespace Ombrel.Support;

/// <summary>A queue that lets go of its oldest items to stay within its limit.</summary>
public class LimitedQueue<T> : Queue<T>
{
    public LimitedQueue(int maxCapacity)
        : base(maxCapacity)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(maxCapacity);
        MaxCapacity = maxCapacity;
    }

    public int MaxCapacity { get; }

    public void Add(T item)
    {
        while (Count >= MaxCapacity)
        {
            Dequeue();
        }

        Enqueue(item);
    }
}
