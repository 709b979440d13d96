namespace Kelvar.Tweens;

/// <summary>What happens when a clip has ended.</summary>
public enum RepeatMode
{
    Once = 0,
    Loop = 1,

    /// <summary>There and back again.</summary>
    Yoyo = 2,
}
