using Kelvar.Engine;

namespace Kelvar;

/// <summary>Marks one of several pages.</summary>
public sealed partial class PageDot : Component
{
    /// <summary>Seen on the current page only.</summary>
    [Authored]
    public GameObject FilledImage { get; set; }

    /// <summary>Makes it lead to its page.</summary>
    public void OnTap(Action turn) => GetComponent<Button>()!.Click.AddListener(turn);

    public void SetFilledImageVisibility(bool visible) => FilledImage.Active = visible;
}
