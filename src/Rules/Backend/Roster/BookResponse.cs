using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The book of dragons.</summary>
public abstract class BookResponse : BackendResponse
{
    /// <summary>Every kind that the player has ever owned.</summary>
    [SfcParameter("odrg")] public List<string> OwnedDragons { get; set; } = [];

    /// <summary>The rewards that are claimed, by family.</summary>
    [SfcParameter("cdrg")] public Dictionary<string, List<int>> BookState { get; set; } = [];
}
