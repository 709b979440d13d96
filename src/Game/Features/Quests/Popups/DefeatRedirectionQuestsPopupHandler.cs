using Social;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>After a defeat, when the dragons can't grow for want of means: points to the quests.</summary>
public sealed class DefeatRedirectionQuestsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public LostBattle Lost { get; set; } = new([]);

    /// <summary>Leads to the team screen of the same battle.</summary>
    public Action? TryAgain { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_post_battle_defeat_tip_title");
        PopupView.InfoBox.DefeatRedirectionQuests.Show();
        PopupView.InfoBox.InfoText.Show(Lost.HasMoreToTell
            ? DefeatAdvice.Describe(Lost.Lesson, $"{Lost.Verdict} {Localization.Get("way_to_grow_quests")}".TrimStart())
            : DefeatAdvice.Encourage(Lost, "popup_post_battle_defeat_collect_resources"));
        PopupView.InfoBox.Show();
        DefeatAdvice.ShowButtons(PopupView, new(GoToQuests, "popup_goto_quests"), new(FightAgain, "popup_post_battle_defeat_again"), leadsToBattle: Lost.CanBeWon);
        PopupView.Close.Show();
        base.OnShow();
    }

    private void FightAgain()
    {
        Close();
        TryAgain?.Invoke();
    }

    private void GoToQuests()
    {
        Close();
        TieredQuestView.TryOpen();
    }
}
