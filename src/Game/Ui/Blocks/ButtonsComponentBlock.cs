using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A row or column of buttons.</summary>
public abstract partial class ButtonsComponentBlock : ComponentBlockBase
{
    /// <summary>Seconds in which a second tap on the same button is taken for the same one.</summary>
    private const float ThrottleDelay = 1f;

    [Authored]
    public ButtonGroup[] ButtonGroups { get; set; } = [];

    /// <summary>Sets a button up without showing the block. There is nothing to do when it has no such button.</summary>
    public void ApplyDefinition(ButtonDefinition definition, int index)
    {
        if (index < 0 || index >= ButtonGroups.Length)
        {
            return;
        }

        var group = ButtonGroups[index];
        group.Button.Click.RemoveAllListeners();
        if (definition.ButtonCallback != null)
        {
            var throttled = new ThrottledBusEvent(ThrottleDelay);
            throttled.Connect(definition.ButtonCallback);
            group.Button.Click.AddListener(throttled.Invoke);
        }

        group.Button.SetReason(definition.WhyNot);
        group.Text.Show(definition.ButtonLocalizationKey, definition.ButtonText);
        if (definition.ButtonColor is { } color)
        {
            group.Image?.ShowWithColor(color);
        }
    }

    public override void ResetState()
    {
        foreach (var group in ButtonGroups)
        {
            group.ResetState();
        }
    }

    /// <summary>What a button says and does. The key wins over the text.</summary>
    /// <param name="WhyNot">The key of the text that tells why it is grey.</param>
    public readonly record struct ButtonDefinition(
        Action? ButtonCallback,
        string? ButtonLocalizationKey = null,
        string? ButtonText = null,
        Color? ButtonColor = null,
        string? WhyNot = null);
}

/// <summary>One button that calls to action.</summary>
public sealed partial class ConfirmationButtonBlock : ButtonsComponentBlock, IInterstitialElement
{
    public bool Interactable
    {
        get => ButtonGroups[0].Button.Interactable;
        set => ButtonGroups[0].Button.Interactable = value;
    }

    public void ShowButton(ButtonDefinition definition)
    {
        ApplyDefinition(definition, 0);
        Show();
    }

    /// <summary>A button that would have nothing to say stays away.</summary>
    void IInterstitialElement.Show(InterstitialElementInfo info)
    {
        var price = info is { EventData.Type: InterstitialEventType.SpecialOffer, OptionalOffer: { } banner } ? ShopUtil.GetPriceText(banner.Offer) : "";
        if (info.EventData.GetButtonText() + price is { Length: > 0 } text)
        {
            ShowButton(new(info.OnInterstitialButton, null, text, Swatches.Buttons.GetConfirmActive()));
        }
    }

    public void SetText(string text) => ButtonGroups[0].Text.SetText(text);

    /// <inheritdoc cref="TextComponentBlock.ShowCountdown"/>
    public void ShowCountdown(double seconds, string text, Action atZero) => ButtonGroups[0].Text.ShowCountdown(seconds, text, atZero);
}

/// <summary>Two buttons: the first refuses, the second agrees.</summary>
public sealed partial class YesNoButtonBlock : ButtonsComponentBlock
{
    public bool Interactable
    {
        set => ButtonGroups[0].Button.Interactable = ButtonGroups[1].Button.Interactable = value;
    }

    public void ShowButtons(ButtonDefinition yesButtonDefinition, ButtonDefinition noButtonDefinition)
    {
        ApplyDefinition(noButtonDefinition, 0);
        ApplyDefinition(yesButtonDefinition, 1);
        Show();
    }
}

/// <summary>As many buttons as are asked for, up to those that were authored.</summary>
public sealed partial class MultiButtonBlock : ButtonsComponentBlock
{
    public void ShowButtons(IReadOnlyList<ButtonDefinition> definitions)
    {
        for (var i = 0; i < ButtonGroups.Length; i++)
        {
            ButtonGroups[i].GameObject.Active = i < definitions.Count;
            if (i < definitions.Count)
            {
                ApplyDefinition(definitions[i], i);
            }
        }

        Show();
    }
}
