namespace Kelvar.Data;

/// <summary>A draw as the shop shows it, from the content or from a running event.</summary>
public interface IGacha
{
    string? Id { get; set; }

    /// <summary>Draws are shown in ascending order.</summary>
    int Priority { get; set; }

    string? Art { get; set; }

    string? Title { get; set; }

    string? Description { get; set; }

    GachaType Type { get; set; }

    string? BackgroundColor { get; set; }

    string? GlowColor { get; set; }

    /// <summary>Whether the draw gives trust along with its dragons.</summary>
    bool IsGachaTrustEvent { get; }
}
