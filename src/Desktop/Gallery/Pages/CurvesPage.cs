/*
 * Draws a card for each easing type, with the curve as a line and a ball that runs along it. Build
 * works out the place of the card, Draw adds line and ball, and one ClipPlayer on the sheet's root
 * plays the tweens in a loop.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Tweens;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>All curves along which values are led, with a ball on each.</summary>
internal sealed class CurvesPage : GalleryPage
{
    private const int Columns = 4;

    private static readonly Vector2 Size = new(190, 96);

    public override string Name => "curves";

    public override string Title => "Curves";

    public override float PictureAfter => 0.7f;

    public override void Build(Sheet sheet)
    {
        var player = sheet.Root.GameObject.AddComponent<ClipPlayer>();
        foreach (var type in Enum.GetValues<EasingType>())
        {
            // The enum's number picks the cell: type 5 is column 1 of row 1, at 439, 574.
            var (x, y) = (165 + ((int)type % Columns * 274), 314 + ((int)type / Columns * 260));
            sheet.Picture("ui/card", x, y, 260, 246);
            sheet.Label(type.ToString(), "text", x, y + 94, 240, 40).SmallestSize = 22;
            Draw(sheet, player, type, new Vector2(x - (Size.X / 2), y + 28));
        }
    }

    /// <summary>
    /// The point zero is the lower left corner of the curve, where progress and value are both 0.
    /// </summary>
    private static void Draw(Sheet sheet, ClipPlayer player, EasingType type, Vector2 zero)
    {
        sheet.Place("curve", zero.X + (Size.X / 2), zero.Y - (Size.Y / 2), Size.X, Size.Y).GameObject.AddComponent<CurveLine>().Ease = type;
        var ball = sheet.Picture("ui/knob", zero.X, zero.Y, 34, 34).Transform;
        var tween = new Tween<float>(1.2f, 0, 1, Interpolators.Interpolate, type, autoPool: false);
        // Sheet positions grow downwards and anchored ones upwards, hence the minus. Progress 0.5
        // with value 1 puts the ball 95 to the right and 96 up. A value above 1 carries it over
        // the top.
        tween.OnUpdate += (value, progress) =>
            ball.AnchoredPosition = new Vector2(zero.X, -zero.Y) + (Size * new Vector2(progress, value));
        player.Play(tween, RepeatMode.Loop);
    }
}
