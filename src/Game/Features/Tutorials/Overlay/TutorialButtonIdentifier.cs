using Kelvar.Engine;

namespace Kelvar;

/// <summary>Hands a tap that a tutorial passes on to this object to a button elsewhere.</summary>
public sealed partial class TutorialButtonIdentifier : Component
{
    [Authored]
    public Button TutorialButton { get; set; }
}
