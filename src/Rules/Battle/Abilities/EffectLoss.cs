namespace Kelvar.Battle;

/// <summary>Why something doesn't work on a dragon, or no longer, although its time isn't over.</summary>
public enum EffectLoss
{
    /// <summary>It met its opposite, and both are gone.</summary>
    Cancelled,

    /// <summary>Something else of its kind has taken its place.</summary>
    Replaced,

    /// <summary>An ability has freed the dragon of it.</summary>
    Cleansed,

    /// <summary>An ability has taken it from the dragon.</summary>
    Purged,

    /// <summary>An opponent has it now.</summary>
    Stolen,

    /// <summary>Whoever stood by the dragon has fallen.</summary>
    HelperFallen,

    /// <summary>The dragon is immune.</summary>
    Refused,
}
