using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds holes of lessons that lie on no button, but would with another sign.</summary>
internal static class LessonPlaces
{
    /// <summary>In stage units, from the middle of a hole to that of its button.</summary>
    private const float Farthest = 7;

    private static readonly string[] Bars = ["ZazAvadadBottomBar", "ZazAvadadTopBar"];

    /// <summary>The screens whose buttons stand where the template has them. Others make them from lists.</summary>
    private static readonly Dictionary<TutorialView, string> Screens = new()
    {
        [TutorialView.Home] = "HomeView",
        [TutorialView.Draft] = "ShopGachaView",
        [TutorialView.DraftGacha] = "GachaView",
        [TutorialView.Nurture] = "NurturingView",
        [TutorialView.BattleInfo] = "BattleInfoView",
        [TutorialView.Breedery] = "BreedingView",
        [TutorialView.Arena] = "ArenaView",
    };

    /// <summary>Each step with the place that is probably meant.</summary>
    public static IEnumerable<(TutorialStepInfo Step, Vector2 Meant)> FindMirrored(IEnumerable<TutorialStepInfo> steps)
    {
        var buttons = new Dictionary<string, List<Vector2>>();
        List<Vector2> ButtonsOf(string template) => buttons.TryGetValue(template, out var known) ? known : buttons[template] = FindButtons(template);
        return
            from step in steps
            where step.ForcedFlowInfo is { ExplorationNodeIndex: < 0 } && Screens.ContainsKey(step.StepView)
            let hole = new Vector2(step.ForcedFlowInfo!.DarkHoleOffsetX, step.ForcedFlowInfo.DarkHoleOffsetY)
            let places = Bars.Append(Screens[step.StepView]).SelectMany(ButtonsOf).ToList()
            where places.Count > 0 && places.Min(place => Vector2.Distance(place, hole)) > Farthest
            from meant in new[] { hole with { X = -hole.X }, hole with { Y = -hole.Y } }
            where places.Min(place => Vector2.Distance(place, meant)) <= Farthest
            select (step, meant);
    }

    /// <summary>Their middles on a whole stage. The template is as it was afterwards.</summary>
    private static List<Vector2> FindButtons(string template)
    {
        if (Find(template) is not { } root)
        {
            return [];
        }

        var (least, most, size) = (root.AnchorMin, root.AnchorMax, root.SizeDelta);
        (root.AnchorMin, root.AnchorMax, root.SizeDelta) = (new Vector2(0.5f), new Vector2(0.5f), StageSpace.Size);
        var buttons = root.GameObject.GetComponentsInChildren<Button>(includeInactive: true).Select(static button => button.GameObject.Transform)
            .Select(place => root.InverseTransformPoint(place.TransformPoint(new Vector3(place.Rect.Center, 0)))).Select(static middle => new Vector2(middle.X, middle.Y)).ToList();
        (root.AnchorMin, root.AnchorMax, root.SizeDelta) = (least, most, size);
        return buttons;
    }

    /// <summary>A faulty one is told by the check of the templates.</summary>
    private static RectTransform? Find(string template)
    {
        try
        {
            return Templates.Find(template)?.Transform;
        }
        catch (UserErrorException)
        {
            return null;
        }
    }
}
