using Kelvar.Data;
using Kelvar.Engine;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>The plate of a nest, with its name and what it is good for. A locked nest has another one than an open nest.</summary>
public sealed partial class HatchingSlotInfos : Component
{
    [Authored] private Label _title;
    [Authored] private Label _message;
    [Authored] private Label? _lockText;

    /// <summary>They take the nest's colour, each as faint as it is authored.</summary>
    [Authored] private Picture[] _eggSlotImages = [];

    public static string GetTitle(SlotData data) => GetLocalizedValue(data.TitleKey);

    public static string GetMessage(SlotData data) => GetLocalizedValue(data.MessageKey);

    public void SetLockedInfos(SlotData data, Color color, int unlockLevel)
    {
        SetUnlockedInfos(data, color);
        _lockText?.Text = Numbers.Fill(GetLocalizedValue("hatch_unlock_hatchery_lvl_btn"), unlockLevel);
    }

    public void SetUnlockedInfos(SlotData data, Color color)
    {
        (_title.Text, _message.Text) = (GetTitle(data), GetMessage(data));
        foreach (var image in _eggSlotImages)
        {
            image.Color = color.WithAlpha(image.Color.A);
        }
    }

    /// <summary>The message makes room for the time.</summary>
    public void SetEggHatching(bool isHatching) => _message.GameObject.Active = !isHatching;
}
