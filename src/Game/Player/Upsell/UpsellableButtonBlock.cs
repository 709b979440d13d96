using Kelvar.Engine;

namespace Kelvar;

/// <summary>Two buttons: the usual way, and a better one whose label says by how much.</summary>
public sealed partial class UpsellableButtonBlock : ButtonsComponentBlock
{
    [Authored]
    public TextComponentBlock UpsellLabel { get; set; }

    public bool Interactable
    {
        set => Array.ForEach(ButtonGroups, group => group.Button.Interactable = value);
    }

    /// <param name="upsellLabel">As the player reads it.</param>
    public void ShowButtons(ButtonDefinition standardButtonDefinition, ButtonDefinition upsellButtonDefinition, string upsellLabel)
    {
        ApplyDefinition(standardButtonDefinition, 0);
        ApplyDefinition(upsellButtonDefinition, 1);
        UpsellLabel.Show(upsellLabel);
        Show();
    }
}
