using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All kinds of dragons of one growth form, idling.</summary>
internal sealed class DragonsPage(string form, string title) : GalleryPage
{
    private static readonly PuppetLibrary Dragons = new("dragons.bundle");

    public override string Name => $"dragons-{form}";

    public override string Title => title;

    public override float PictureAfter => 6;

    public override void Build(Sheet sheet)
    {
        var kinds = Dragons.Names.Where(name => name.EndsWith("/" + form, StringComparison.Ordinal)).ToList();
        for (var i = 0; i < kinds.Count; i++)
        {
            Show(sheet, kinds[i], 130 + (223 * (i % 5)), 270 + (172 * (i / 5)), 200);
        }
    }

    internal static Animator Show(Sheet sheet, string name, float x, float y, float width)
    {
        var place = sheet.Place(name, x, y, width, width * 5 / 6);
        place.GameObject.AddComponent<Puppet>().Model = Dragons.Find(name);
        var animator = place.GameObject.AddComponent<Animator>();
        animator.Controller = Animations.Get("dragon/battle");
        animator.Play("idle_fight", 0, (x + y) / 700 % 1);
        return animator;
    }
}
