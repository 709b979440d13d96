using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Takes the clicks while a lesson doesn't listen. They wait for what lies below it.</summary>
public sealed partial class TutorialCover : Component, IPointerClickHandler
{
    /// <summary>What hears a click at a place, but for the lesson itself.</summary>
    public static GameObject? FindBelow(Vector2 place)
    {
        var under = new List<GameObject>();
        Stage.Current.Pointer.FindAt(place, under);
        var heard = under.Where(static element => element.GetComponentInParent<FtueView>() == null && element.GetComponent<TutorialCover>() == null)
            .Select(static element => element.GetComponentInParent<IPointerClickHandler>() as Component)
            .FirstOrDefault(static handler => handler != null);
        return heard?.GameObject;
    }

    public void OnPointerClick(PointerEvent pointer) => PressGuard.Keep(FindBelow(pointer.Position), pointer.Position);
}
