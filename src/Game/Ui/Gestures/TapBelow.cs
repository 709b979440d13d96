using System.Numerics;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What only tells something is in nobody's way: a tap that sends it off also does what it is meant for below.</summary>
public static class TapBelow
{
    /// <summary>
    /// What a tap is meant for that hits something which only tells; none where nobody aims at anything. And nobody pays, answers or uses an
    /// ability by the way.
    /// </summary>
    public static GameObject? FindAim(Vector2 place, Component teller) => FindSeen(place, teller) is { } aim && !Decides(aim) ? aim : null;

    /// <summary>
    /// What a tap is meant for where the teller hides nothing. Those who tap beside a popup, which covers the whole screen, don't mean to leave
    /// that as well.
    /// </summary>
    public static GameObject? FindSeen(Vector2 place, Component teller) =>
        FindTop(place, teller)?.GetComponentInParent<IPointerClickHandler>() is Component aim && !CoversScreen(aim.Transform) ? aim.GameObject : null;

    public static GameObject? FindTop(Vector2 place, Component teller)
    {
        var under = new List<GameObject>();
        Stage.Current.Pointer.FindAt(place, under);
        return under.Find(element => !element.Transform.IsChildOf(teller.Transform));
    }

    /// <summary>Whether a tap on it may set off a gem, use an ability, choose a target, or begin a battle without the screen that asks for a team.</summary>
    public static bool IsMove(GameObject aim) =>
        aim.GetComponent<TileAnchor>() != null || aim.GetComponent<BattleDragonSelector>() != null || aim.GetComponentInParent<BattleDragonUi>() != null
        || (aim.GetComponentInParent<ExplorationNodeUI>() != null
            && ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapNode2));

    /// <summary>The buttons of a popup are its answers.</summary>
    private static bool Decides(GameObject aim) =>
        aim.GetComponent<ButtonGroup>() != null || IsMove(aim)
        || aim.GetComponentsInChildren<Label>().Exists(static label => FontUtil.ShowsPrice(label.Text));

    private static bool CoversScreen(RectTransform thing) => thing.Size.X >= StageSpace.Size.X && thing.Size.Y >= StageSpace.Size.Y;
}
