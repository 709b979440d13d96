using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes the touches while a lesson doesn't listen, and remembers what the player has clicked below it.</summary>
public sealed partial class TutorialCover : Component, IPointerDownHandler, IPointerUpHandler
{
    private GameObject? _pressed;

    /// <summary>What hears a click at a place, but for the lesson itself.</summary>
    public static GameObject? FindBelow(Vector2 place)
    {
        var under = new List<GameObject>();
        Stage.Current.Pointer.FindAt(place, under);
        var heard = under.Where(static element => element.GetComponentInParent<FtueView>() == null)
            .Select(static element => element.GetComponentInParent<IPointerClickHandler>() as Component)
            .FirstOrDefault(static handler => handler != null);
        return heard?.GameObject;
    }

    public void OnPointerDown(PointerEvent pointer) => _pressed = FindBelow(pointer.Position);

    public void OnPointerUp(PointerEvent pointer)
    {
        if (_pressed != null && _pressed == FindBelow(pointer.Position) && !PressGuard.IsRepeated(pointer.Position))
        {
            ApplicationFacade.GetModel<TutorialsModel>().ClickedAhead = _pressed;
        }
    }
}
