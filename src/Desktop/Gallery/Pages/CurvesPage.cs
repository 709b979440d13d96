using System.Numerics;
using Kelvar.Engine;
using Kelvar.Tweens;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All curves along which values are led, with a ball on each.</summary>
internal sealed class CurvesPage : GalleryPage
{
    private const int Columns = 4;
    private const int Dots = 28;

    private static readonly Vector2 Size = new(190, 110);

    public override string Name => "curves";

    public override string Title => "Curves";

    public override float PictureAfter => 0.7f;

    public override void Build(Sheet sheet)
    {
        var player = sheet.Root.GameObject.AddComponent<ClipPlayer>();
        foreach (var type in Enum.GetValues<EasingType>())
        {
            var (x, y) = (165 + ((int)type % Columns * 274), 285 + ((int)type / Columns * 250));
            sheet.Picture("ui/card", x, y, 260, 236);
            sheet.Label(type.ToString(), "note", x, y + 92, 240, 40).SmallestSize = 22;
            Draw(sheet, player, type, new Vector2(x - (Size.X / 2), y + 40));
        }
    }

    private static void Draw(Sheet sheet, ClipPlayer player, EasingType type, Vector2 zero)
    {
        for (var i = 0; i <= Dots; i++)
        {
            var at = (float)i / Dots;
            var place = zero + (Size * new Vector2(at, -Easing.GetEasingFunction(type)(at)));
            sheet.Picture("ui/dot_blue", place.X, place.Y, 9, 9);
        }

        var ball = sheet.Picture("ui/knob", zero.X, zero.Y, 34, 34).Transform;
        var tween = new Tween<float>(1.2f, 0, 1, Interpolators.Interpolate, type, autoPool: false);
        tween.OnUpdate += (value, progress) =>
            ball.AnchoredPosition = new Vector2(zero.X, -zero.Y) + (Size * new Vector2(progress, value));
        player.Play(tween, RepeatMode.Loop);
    }
}
