namespace AudioSystem;

/// <summary>One of the sound player's places. Its id changes with each claim, so that an old id is known as such.</summary>
public sealed class AudioEventHandle(AudioSource source, int index)
{
    private static ushort _claims;

    private ushort _counter;

    public event Action? OnDonePlaying;

    public AudioSource Source { get; } = source;

    public AudioEvent? Event { get; private set; }

    public bool IsInUse => Event is not null;

    /// <summary>The place in the low half, the number of the claim in the high half.</summary>
    public int UniqueId => (_counter << 16) | index;

    public static int GetIndexFromId(int id) => id & 0xFFFF;

    public void Claim(AudioEvent audioEvent)
    {
        // An id of 0 means no sound, so no claim has the number 0.
        _claims = _claims == ushort.MaxValue ? (ushort)1 : (ushort)(_claims + 1);
        _counter = _claims;
        Event = audioEvent;
    }

    public void Free()
    {
        Source.Reset();
        Event = null;
        OnDonePlaying = null;
    }

    public void RaiseDonePlaying() => OnDonePlaying?.Invoke();
}
