using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds holes of lessons that lie on no button, but would with another sign, and those that hide most of theirs.</summary>
internal static class LessonPlaces
{
    /// <summary>In stage units, from the middle of a hole to that of its button.</summary>
    private const float Farthest = 7;

    /// <summary>Of the width and of the height of a button.</summary>
    private const float LeastShown = 0.5f;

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
    public static IEnumerable<(TutorialStepInfo Step, Vector2 Meant)> FindMirrored(IEnumerable<TutorialStepInfo> steps) =>
        from pointing in FindButtons(steps)
        let hole = pointing.Hole
        where pointing.Buttons.Min(button => Vector2.Distance(button.Middle, hole)) > Farthest
        from meant in new[] { hole with { X = -hole.X }, hole with { Y = -hole.Y } }
        where pointing.Buttons.Min(button => Vector2.Distance(button.Middle, meant)) <= Farthest
        select (pointing.Step, meant);

    /// <summary>Each step whose hole shows only a small part of its button, with the size of that.</summary>
    public static IEnumerable<(TutorialStepInfo Step, Vector2 Button)> FindNarrow(IEnumerable<TutorialStepInfo> steps) =>
        from pointing in FindButtons(steps)
        from button in pointing.Buttons.Where(button => Vector2.Distance(button.Middle, pointing.Hole) <= Farthest).Take(1)
        where pointing.Step.ForcedFlowInfo!.DarkHoleWidth < LeastShown * button.Size.X || pointing.Step.ForcedFlowInfo.DarkHoleHeight < LeastShown * button.Size.Y
        select (pointing.Step, button.Size);

    /// <summary>The buttons of the screens on which steps point at a fixed place.</summary>
    private static IEnumerable<(TutorialStepInfo Step, Vector2 Hole, List<(Vector2 Middle, Vector2 Size)> Buttons)> FindButtons(IEnumerable<TutorialStepInfo> steps)
    {
        var known = new Dictionary<string, List<(Vector2 Middle, Vector2 Size)>>();
        List<(Vector2 Middle, Vector2 Size)> ButtonsOf(string template) => known.TryGetValue(template, out var buttons) ? buttons : known[template] = FindButtons(template);
        return
            from step in steps
            where step.ForcedFlowInfo is { ExplorationNodeIndex: < 0 } && Screens.ContainsKey(step.StepView)
            let buttons = Bars.Append(Screens[step.StepView]).SelectMany(ButtonsOf).ToList()
            where buttons.Count > 0
            select (step, new Vector2(step.ForcedFlowInfo!.DarkHoleOffsetX, step.ForcedFlowInfo.DarkHoleOffsetY), buttons);
    }

    /// <summary>Where they lie on a whole stage. The template is as it was afterwards.</summary>
    private static List<(Vector2 Middle, Vector2 Size)> FindButtons(string template)
    {
        if (Find(template) is not { } root)
        {
            return [];
        }

        var (least, most, size) = (root.AnchorMin, root.AnchorMax, root.SizeDelta);
        root.AnchorMin = new Vector2(0.5f);
        root.AnchorMax = new Vector2(0.5f);
        root.SizeDelta = StageSpace.Size;
        var buttons = root.GameObject.GetComponentsInChildren<Button>(includeInactive: true).Select(static button => button.GameObject.Transform)
            .Select(place => (Middle: root.InverseTransformPoint(place.TransformPoint(new Vector3(place.Rect.Center, 0))), place.Rect.Size))
            .Select(static button => (new Vector2(button.Middle.X, button.Middle.Y), button.Size)).ToList();
        root.AnchorMin = least;
        root.AnchorMax = most;
        root.SizeDelta = size;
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
