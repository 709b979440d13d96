using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks before a dragon goes that defends the player in the arena, and tells how much weaker the defence would be.</summary>
public sealed class DefenseTeamReleasePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string OldPower { get; set; } = "";

    public string NewPower { get; set; } = "";

    public PlayerDragonData Dragon { get; set; } = new();

    /// <param name="leaving">The first of them is shown.</param>
    public static Question Show(List<PlayerDragonData> leaving)
    {
        // Those that are chosen for the same release already are as good as gone.
        var (player, care) = (ApplicationFacade.GetModel<PlayerModel>(), ApplicationFacade.GetModel<NurturingModel>());
        var team = (player.ArenaData.Private?.DefensiveTeam ?? []).FindAll(member => !care.IsConsumed(member.Uid))
            .ConvertAll(member => player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid));
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefenseTeamReleasePopupHandler>(out var popup);
        popup.OldPower = Numbers.Write(ArenaModel.GetArenaTeamPower(team));
        popup.NewPower = Numbers.Write(ArenaModel.GetArenaTeamPower([.. team.Except(leaving)]));
        popup.Dragon = leaving[0];
        return popup.Question;
    }

    public override void OnShow()
    {
        PopupView.Title.Show(LocalizationManager.GetLocalizedValue("global_arena_release_dragon_confirmation_popup_title"));
        PopupView.Message.Show(LocalizationManager.GetLocalizedValue("global_arena_release_dragon_confirmation_popup_description"));
        PopupView.DefenseTeamRelease.Show(OldPower, NewPower);
        PopupView.InfoBox.SingleCard.ShowPlayerDragon(Dragon);
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "nur_release_btn", null, Swatches.Buttons.GetNo()));
        PopupView.Close.Show();
        base.OnShow();
    }
}
