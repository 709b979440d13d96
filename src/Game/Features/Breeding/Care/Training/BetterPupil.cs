using Kelvar.Core;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Teachers leave for good. Before they are spent on a dragon that has all its stars, somebody speaks up for one that can go further.</summary>
public static class BetterPupil
{
    private static LocalSaveFile SaveFile => ApplicationFacade.GetResource<LocalSaveFile>();

    /// <summary>Whom the player should be asked about. None when he has made his choice about that one already, or was advised to teach this one.</summary>
    public static PlayerDragonData? Find(PlayerDragonData dragon) =>
        !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive() && FindFor(dragon) is { } better && !SaveFile.PupilsAskedAbout.Contains(better.Uid) ? better : null;

    /// <summary>
    /// Whom of his team the player's sheep should rather teach, if that is one that can still get a star and this one isn't. No advice names a dragon
    /// against which somebody would speak up here, unless the player is raising it already.
    /// </summary>
    public static PlayerDragonData? FindFor(PlayerDragonData dragon)
    {
        if (dragon.NextTier >= 1 || Protege.Is(dragon))
        {
            return null;
        }

        var means = new GrowthMeans();
        return WayToGrow.FindNext(ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons.Where(other =>
            other is { IsInTeam: true, NextTier: >= 1 } && WayToGrow.CanLearn(other) && other.Data!.MaxTier >= dragon.Data!.MaxTier && LearnsBetter(other, dragon, means)));
    }

    /// <summary>Whether it gains more right now, or at least wouldn't waste what only sheep of the same colour teach.</summary>
    private static bool LearnsBetter(PlayerDragonData other, PlayerDragonData dragon, GrowthMeans means) =>
        WayToGrow.GetGain(other, means) > WayToGrow.GetGain(dragon, means) || (WayToGrow.HasOwnSheep(other) && !WayToGrow.HasOwnSheep(dragon));

    /// <returns>Whether the player would rather teach the other one.</returns>
    public static Question Ask(PlayerDragonData dragon, PlayerDragonData better)
    {
        var (name, other) = (LocalizationUtils.GetDragonName(dragon.Id), LocalizationUtils.GetDragonName(better.Id));
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<YesNoPopupHandler>(out var popup);
        popup.TitleLocalizationKey = "nur_better_pupil_title";
        popup.MessageText = Numbers.Fill(LocalizationManager.GetLocalizedValue("nur_better_pupil_content"), name, other);
        (popup.ConfirmButtonText, popup.CancelButtonText, popup.ShowClose) = (other, name, true);
        return popup.Question.Then(Remember).Otherwise(why =>
        {
            if (why == Hindrance.Declined)
            {
                Remember();
            }
        });

        void Remember()
        {
            SaveFile.PupilsAskedAbout.Add(better.Uid);
            SaveFile.Save();
        }
    }
}
