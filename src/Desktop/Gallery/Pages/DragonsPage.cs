using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All kinds of dragons in one growth form, as they stand in battle.</summary>
internal sealed class DragonsPage(DragonForm form, string title) : GalleryPage
{
    /// <summary>Kinds of which several make a species; the others are the great ones, the sheep and the stand-in.</summary>
    private static readonly string[] Kinds = [.. DragonArt.Kinds.Where(IsCommon)];

    private static readonly string[] Others = [.. DragonArt.Kinds.Where(kind => !IsCommon(kind))];

    public override string Name => $"dragons-{form.ToString().ToLowerInvariant()}";

    public override string Title => title;

    public override float PictureAfter => 6;

    public override void Build(Sheet sheet)
    {
        for (var i = 0; i < Kinds.Length; i++)
        {
            Show(sheet, Kinds[i], form, "idle_fight", 130 + (223 * (i % 5)), 270 + (162 * (i / 5)), 196);
        }

        for (var i = 0; i < Others.Length; i++)
        {
            Show(sheet, Others[i], form, "idle_fight", 85 + (89 * i), 1930, 92);
        }
    }

    /// <summary>One of the grown dragons, whichever the number hits.</summary>
    internal static void ShowAny(Sheet sheet, int number, float x, float y, float width) =>
        Show(sheet, Kinds[number * 13 % Kinds.Length], DragonForm.BroadWing, "idle_fight", x, y, width);

    internal static Animator Show(Sheet sheet, string kind, DragonForm form, string state, float x, float y, float width)
    {
        var place = sheet.Place(kind, x, y, width, width * 5 / 6);
        place.GameObject.AddComponent<Puppet>().Model = DragonArt.GetModel(kind, form);
        var animator = place.GameObject.AddComponent<Animator>();
        animator.Controller = Animations.Get("dragon/battle");
        animator.Play(state, 0, state == "idle_fight" ? (x + y) / 700 % 1 : 0);
        return animator;
    }

    private static bool IsCommon(string kind) => !kind.StartsWith("spcl_", StringComparison.Ordinal) && !kind.StartsWith("sheep", StringComparison.Ordinal) && kind != DragonArt.Fallback;
}
