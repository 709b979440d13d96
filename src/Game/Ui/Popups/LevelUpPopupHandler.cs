using AudioSystem;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells what a dragon has gained by a new level. Its button is the only way out.</summary>
public sealed class LevelUpPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    private const string NumericChangeStyle = "<color=#63F559>{0}</color>";

    public PlayerDragonData? PlayerDragonData { get; set; }

    public override bool CanBackOut => false;

    public override void OnShow()
    {
        var kind = PlayerDragonData?.Data ?? throw new InvalidOperationException($"The popup of a new level needs its {nameof(PlayerDragonData)}.");
        var info = ApplicationFacade.GetModel<NurturingModel>().LevelUpInformation;
        if (!string.IsNullOrEmpty(info.DragonUid))
        {
            PopupView.Progress.ShowLevelUpVariation(info, kind.ClassType);
        }

        if (kind.GetAbility() is { } ability)
        {
            var palette = Swatches.DragonClasses.GetPalette(kind.ClassType);
            if (info.AbilityUpgraded)
            {
                PopupView.Ability.ShowRankUp(ability, PlayerDragonData.AbilityRank, hideRank: false, palette, NumericChangeStyle);
            }
            else if (!ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
            {
                // In the lessons, whoever has won his first level would take it for a failure.
                PopupView.Ability.ShowNoRankUp(ability, PlayerDragonData.AbilityRank, hideRank: false, palette, numberStyleFormat: "");
            }
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "global_ok"));
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetDragonLevelUpPopup());
        base.OnShow();
    }
}
