/*
 * Turns pointer input into caret positions and keeps the caret drawn and in view. Clicks and drags
 * pass through PlaceAt, which measures against the label's laid-out carets, then Move, whose Show
 * ends in ShowCaret. That scrolls the label before it shows the caret.
 */
using System.Numerics;

namespace Kelvar.Engine;

public partial class InputField : IPointerClickHandler, IDragHandler
{
    private Caret? _caret;

    /// <summary>How far the text has moved to the left to keep the caret in sight.</summary>
    private float _scrolled;

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        Focus();
        // Comes after Focus, since OnFocus sends the caret to the end of the text.
        Move(PlaceAt(pointer.WorldPosition), selects: false);
    }

    /// <summary>Selects from where the drag began.</summary>
    public virtual void OnDrag(PointerEvent pointer)
    {
        // Only the event that brings the focus sets the anchor at the press; later ones extend
        // from it.
        if (!IsFocused)
        {
            Focus();
            _cursor.MoveTo(PlaceAt(StageSpace.ToWorld(pointer.PressPosition)));
        }

        Move(PlaceAt(pointer.WorldPosition), selects: true);
    }

    protected override void OnStart()
    {
        _caret = new GameObject("Caret", Transform).AddComponent<Caret>();
        _caret.Transform.SiblingIndex = 1;
        _caret.CatchesPointer = false;
        ShowCaret();
    }

    private void ShowCaret()
    {
        if (!_caret.IsAlive)
        {
            return;
        }

        KeepCaretInSight();
        _caret.GameObject.Active = IsFocused;
        _caret.Show(Label, _cursor, _composition.Length);
    }

    private void KeepCaretInSight()
    {
        var carets = Label.Layout.Carets;
        if (LineBreaks || Label.Align != TextAlign.Left || carets.Length == 0)
        {
            return;
        }

        // The composition is drawn at the cursor but not counted in its position.
        var caret = carets[Math.Min(_cursor.Position + _composition.Length, carets.Length - 1)].X;
        // Scrolls no more than needed: with width 100 and the caret at 130, 0 becomes 30. Without
        // focus the text returns to its beginning.
        var wanted = IsFocused ? Math.Clamp(_scrolled, MathF.Max(0, caret - Label.Transform.Size.X), caret) : 0;
        Label.Transform.AnchoredPosition -= new Vector2(wanted - _scrolled, 0);
        _scrolled = wanted;
    }

    /// <summary>The gap between letters that is nearest to a point of the world.</summary>
    private int PlaceAt(Vector3 world)
    {
        var point = Label.Transform.InverseTransformPoint(world);
        var carets = Label.Layout.Carets;
        var nearest = 0;
        for (var i = 1; i < carets.Length; i++)
        {
            nearest = Distance(i) < Distance(nearest) ? i : nearest;
        }

        // The label may also hold a composition, so it can have more gaps than Text.
        return Math.Min(nearest, Text.Length);

        float Distance(int at)
        {
            var place = Caret.PlaceOf(Label, at);
            // Height is free within half a font size of the line's middle and counts tenfold
            // beyond: at size 20, 15 off adds 50. So the right line wins over a closer X.
            return MathF.Abs(place.X - point.X) + (10 * MathF.Max(0, MathF.Abs(place.Y - (Label.Layout.FontSize / 2) - point.Y) - (Label.Layout.FontSize / 2)));
        }
    }
}
