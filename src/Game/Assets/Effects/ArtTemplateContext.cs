namespace Kelvar;

/// <summary>Where the art of an offer is shown.</summary>
public enum ArtTemplateContext
{
    Normal = 0,

    /// <summary>Inside the popup that offers what the player lacks.</summary>
    Upsell = 1,
}
