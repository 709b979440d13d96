using System.Numerics;
using System.Text.RegularExpressions;
using Kelvar.Engine;

namespace Kelvar.Game.Tests;

/// <summary>One look at the screen for what no player should see.</summary>
/// <param name="topmost">The view or popup that the player deals with.</param>
internal sealed partial class Inspection(Stage stage, Transform? topmost)
{
    /// <summary>Stage units by which a text may stand over its box.</summary>
    private const float Leeway = 6;

    /// <summary>Height in stage units that every text keeps when it shrinks into its box.</summary>
    private const float SmallestLetters = 33.5f;

    /// <summary>A dragon's card that is drawn smaller than this stands for the dragon like an icon, and tells its numbers when it is held.</summary>
    private const float SmallestCard = 0.75f;

    /// <summary>What is drawn now, back to front.</summary>
    public static List<Graphic> Shown(Stage stage)
    {
        var list = new DrawList();
        list.Build(stage.Scenes);
        return [.. list.Steps.Where(step => step.Surrounds.Opacity > 0.5f).Select(step => step.Graphic).OfType<Graphic>()];
    }

    /// <summary>In stage units, through the camera where it stands in a scene.</summary>
    public static Vector2 MiddleOf(Transform place)
    {
        var box = place.GameObject.Transform;
        return StageSpace.ToStage(box.TransformPoint(new Vector3(box.Rect.Center, 0)));
    }

    /// <summary>What a tap at a place would hit.</summary>
    public static GameObject? FindAt(Stage stage, Vector2 place)
    {
        var under = new List<GameObject>();
        stage.Pointer.FindAt(place, under);
        return Math.Abs(place.X) <= StageSpace.Size.X / 2 && Math.Abs(place.Y) <= StageSpace.Size.Y / 2 ? under.FirstOrDefault() : null;
    }

    public static string PathOf(GameObject shown) => shown.Transform.Parent is { } parent ? $"{PathOf(parent.GameObject)}/{shown.Name}" : shown.Name;

    public static bool ShowsKey(Label label) => !label.Plain && Key.IsMatch(label.Text);

    public IEnumerable<(GameObject Where, string What)> FindFlaws()
    {
        var shown = Shown(stage);
        var buttons = shown.Select(graphic => graphic.GameObject.GetComponent<Button>()).OfType<Button>().Distinct();
        return shown.Select(graphic => (graphic.GameObject, What: Judge(graphic)))
            .Concat(buttons.Select(button => (button.GameObject, What: Judge(button))))
            .Where(flaw => flaw.What != null)!;
    }

    [GeneratedRegex(@"\[[A-Za-z0-9]+[_.][\w.]+\]|\{\d\}")]
    private static partial Regex Key { get; }

    /// <summary>Long numbers without separators, "x5" for "×5", "3-9" for "3–9", "900/9,100" without its blanks, and hours that are days. Names and accounts are no numbers.</summary>
    [GeneratedRegex(@"(?<![#\d.,])[1-9]\d{3,}|\bx ?\d|\d ?- ?\d|[.,]\d{3}/\d|\d/\d{1,3}[.,]\d{3}|\b(2[4-9]|[3-9]\d|\d{3,})\s?h\b")]
    private static partial Regex HandWritten { get; }

    [GeneratedRegex("<[^<>]*>")]
    private static partial Regex Tag { get; }

    private static float ScaleOf(Transform place) =>
        Vector2.Distance(StageSpace.ToStage(place.TransformPoint(Vector3.UnitX)), StageSpace.ToStage(place.TransformPoint(Vector3.Zero)));

    private static bool Scrolls(Component part) => part.GetComponentInParent<ScrollView>() != null;

    private bool IsOnTop(Component part) => topmost != null && part.Transform.IsChildOf(topmost);

    private string? Judge(Graphic graphic) => graphic switch
    {
        Label label when ShowsKey(label) => $"shows \"{label.Text}\" in place of a text",
        Label { Plain: false } label when HandWritten.Match(Tag.Replace(label.Text, "")) is { Success: true } number => $"shows \"{label.Text}\": \"{number}\" isn't written by Numbers or StringUtil",
        Label { Text.Length: > 0 } label when IsOnTop(label) => JudgeFit(label),
        Picture { Art.Name: var art } when art.Contains("_Fallback") => "shows a fallback picture",
        Puppet { Model.Name: var model } when model.Contains("_Fallback") => "shows the fallback dragon",
        _ => null,
    };

    private static string? JudgeFit(Label label)
    {
        var (layout, box) = (label.Layout, label.Transform.Size);
        if ((box.X > 0 && layout.Size.X > box.X + Leeway) || (box.Y > 0 && layout.LineCount > 1 && layout.Size.Y > box.Y + (2 * Leeway)))
        {
            return $"\"{label.Text}\" needs {layout.Size.X:0} x {layout.Size.Y:0} and has {box.X:0} x {box.Y:0}";
        }

        var letters = layout.FontSize * ScaleOf(label.Transform);
        var isOnSmallCard = label.GetComponentInParent<DragonCardUI>() is { } card && ScaleOf(card.Transform) < SmallestCard;
        if (letters < SmallestLetters && !label.Plain && !isOnSmallCard)
        {
            return $"\"{label.Text}\" is only {letters:0} high: shorten it";
        }

        var width = layout.Size.X * ScaleOf(label.Transform);
        if (label.GetComponentInParent<Button>() is { } button && button.GetComponent<Picture>() is { Art: not null }
            && button.Transform.Size is var face && face.X > 1.5f * face.Y && width > (face.X * ScaleOf(button.Transform)) + Leeway)
        {
            return $"\"{label.Text}\" is wider than its button";
        }

        var fillsItsBox = label.Align == TextAlign.Center || layout.Size.X >= box.X - Leeway;
        return fillsItsBox && !Scrolls(label) && Math.Abs(MiddleOf(label.Transform).X) is var fromMiddle
            && Math.Abs(fromMiddle - (StageSpace.Size.X / 2)) < (width / 2) - Leeway
                ? $"\"{label.Text}\" is cut by the edge of the screen"
                : null;
    }

    /// <summary>Buttons as large as a backdrop lie behind things on purpose, and those of lists pass below their frames.</summary>
    private string? Judge(Button button)
    {
        var size = button.Transform.Size;
        var isMeantForTaps = button.Interactable && button.GetComponentInParent<CanvasGroup>() is not { CatchesPointer: false };
        return isMeantForTaps && IsOnTop(button) && !Scrolls(button) && size.X * size.Y < StageSpace.Size.X * StageSpace.Size.Y / 5
            && FindAt(stage, MiddleOf(button.Transform)) is { } hit && !hit.Transform.IsChildOf(button.Transform)
                ? $"is covered by {PathOf(hit)}"
                : null;
    }
}
