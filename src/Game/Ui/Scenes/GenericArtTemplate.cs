using Kelvar.Engine;

namespace Kelvar;

/// <summary>The art of an offer or a building. This kind looks the same wherever it is shown.</summary>
public partial class GenericArtTemplate : Component
{
    /// <summary>Called by whoever has put the art in its place.</summary>
    public virtual void SetupTemplate(ArtTemplateData contextualData)
    {
    }
}
