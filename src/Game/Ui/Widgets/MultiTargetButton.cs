/*
 * Fades each listed graphic to the colour of the new state without calling the base handler, so
 * with no transition nothing is tinted at all.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A button whose state tints several graphics, and no other.</summary>
public sealed partial class MultiTargetButton : Button
{
    [Authored] private List<Graphic> _targets = [];

    protected override void OnStateChanged(WidgetState state, bool instant)
    {
        if (Transition != WidgetTransition.None)
        {
            // The multiplier scales all four components, not just the first three.
            var tint = Colors.Of(state) * new Color(Colors.Multiplier, Colors.Multiplier, Colors.Multiplier, Colors.Multiplier);
            _targets.ForEach(target => target.FadeTint(tint, instant ? 0 : Colors.FadeDuration));
        }
    }
}
