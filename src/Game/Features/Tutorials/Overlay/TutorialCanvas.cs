using Kelvar.Engine;

namespace Kelvar;

/// <summary>Holds the pieces of one step.</summary>
public sealed partial class TutorialCanvas : Component
{
    [Authored]
    public RectTransform Parent { get; set; }
}
