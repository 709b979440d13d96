using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Darkens the screen but for one place, at which a hand points and which alone can be tapped.</summary>
public sealed partial class TutorialDarkHole : Component
{
    /// <summary>What the hand needs beside and below its finger.</summary>
    private static readonly Vector2 HandRoom = new(250, 260);

    [Authored] private RectTransform _mainHole;
    [Authored] private RectTransform _arrow;
    [Authored] private GameObject[] _extraPieces = [];
    [Authored] private Picture[] _darkImages = [];
    [Authored] private Button _button;
    [Authored] private GameObject _feedback;

    /// <summary>The middle of the hole from its anchors, and its size.</summary>
    public Rect HoleDimensions { get; set; }

    public Vector2 HoleAnchorMin { get; set; }

    public Vector2 HoleAnchorMax { get; set; }

    public bool VisibleMainHole { get; set; } = true;

    public bool VisibleTopHole { get; set; }

    public bool VisibleArrow { get; set; } = true;

    /// <summary>From the middle of the hole.</summary>
    public Vector2 ArrowOffset { get; set; }

    public bool DisplayPressedDownState { get; set; } = true;

    /// <summary>Gets the middle of the hole: the hole is a little larger than what it shows, so a tap at its edge would miss that.</summary>
    public Action<Vector2>? OnEndForcedFlowCallback { get; set; }

    public void OnMainHoleButtonPressed() => OnEndForcedFlowCallback?.Invoke(StageSpace.ToStage(_mainHole.Position));

    protected override void OnStart()
    {
        (_mainHole.AnchorMin, _mainHole.AnchorMax) = (HoleAnchorMin, HoleAnchorMax);
        (_mainHole.AnchoredPosition, _mainHole.SizeDelta) = (HoleDimensions.Min, HoleDimensions.Size);
        Array.ForEach(_extraPieces, piece => piece.Active = VisibleTopHole);
        if (!VisibleMainHole)
        {
            Array.ForEach(_darkImages, static dark => dark.Color = dark.Color.WithAlpha(0));
        }

        _feedback.Active = false;
        PlaceArrow();
    }

    protected override void OnFrame() =>
        _feedback.Active = DisplayPressedDownState && Stage.Current.Pointer.IsHeld && _button.Transform.WorldRect.Contains(Stage.Current.Pointer.Position / StageSpace.UnitsPerWorldUnit);

    /// <summary>
    /// The hand comes from the lower right, unless the screen ends there. Above a button of the lower edge it keeps to the right as long as it can,
    /// for what the button costs stands to the left of it; above a dragon's card it keeps to the left, for there the card wears its marks at the right.
    /// </summary>
    private void PlaceArrow()
    {
        var middle = ((((HoleAnchorMin + HoleAnchorMax) / 2) - new Vector2(0.5f)) * StageSpace.Size) + HoleDimensions.Min;
        var room = RoomBeside(middle + ArrowOffset);
        var isAboveCard = room.Y < HandRoom.Y && HoleDimensions.Height > HoleDimensions.Width && RoomBeside(ArrowOffset - middle).X >= HandRoom.X;
        var side = new Vector2(room.X < HandRoom.X || isAboveCard ? -1 : 1, room.Y < HandRoom.Y ? -1 : 1);
        var staysRight = side == -Vector2.One && !isAboveCard && RoomBeside(middle - ArrowOffset).X >= HandRoom.X;
        _arrow.GameObject.Active = VisibleArrow;
        _arrow.AnchoredPosition = ArrowOffset * side;
        _arrow.LocalScale = new Vector3(staysRight ? 1 : side.X, side.Y, 1);
    }

    /// <summary>To the right of a place, and below it.</summary>
    private static Vector2 RoomBeside(Vector2 place) => (StageSpace.Size / 2) - (place * new Vector2(1, -1));
}
