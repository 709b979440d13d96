namespace Kelvar.Tweens;

/// <summary>Something that runs for a time and can be moved to any point of it.</summary>
public interface Clip
{
    /// <summary>Seconds.</summary>
    float Duration { get; }

    /// <summary>Moves on by some seconds. False once it has ended, until it is sought again.</summary>
    bool Play(float elapsed, bool reverse);

    /// <summary>Goes to a share of the way, from 0 to 1, from where it can run on.</summary>
    void Seek(float progress);
}
