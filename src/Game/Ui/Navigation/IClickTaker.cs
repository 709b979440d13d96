namespace Kelvar;

/// <summary>Has buttons on it or below it that do nothing at times.</summary>
public interface IClickTaker
{
    /// <summary>Whether they do anything just now. Until they do, a click on one of them waits.</summary>
    bool TakesClicks { get; }
}
