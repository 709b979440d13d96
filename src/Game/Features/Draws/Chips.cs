using Kelvar.Engine;

namespace Kelvar;

/// <summary>For the pills that are there only while they have something to say.</summary>
internal static class Chips
{
    /// <param name="label">The text directly below the pill.</param>
    public static void ShowInChip(this Label label, string text) => (label.Text, label.Transform.Parent!.GameObject.Active) = (text, text.Length > 0);
}
