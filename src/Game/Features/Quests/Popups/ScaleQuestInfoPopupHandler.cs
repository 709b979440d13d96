/*
 * Fills the shared popup view with a title, a message and the week's calendar, where the days that
 * give QuestScaleType are lit. OnShow reads the properties once, so a caller has to set them
 * before it runs.
 */
using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells on which days of the week a kind of scale is found.</summary>
public sealed class ScaleQuestInfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public QuestRewardType QuestScaleType { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        PopupView.Message.Show(MessageLocalizationKey, MessageText);
        PopupView.WeekDays.ShowWithCurrentScaleType(QuestScaleType);
        PopupView.Close.Show();
        base.OnShow();
    }
}
