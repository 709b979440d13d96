using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.RewardComponentBlock;

namespace Kelvar;

/// <summary>What the care screen and the popups of training tell in the same way.</summary>
public static class NurturingUtils
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Plain when a training is due that the player can't pay for.</summary>
    public static Color GetButtonColor(PlayerDragonData dragon) =>
        dragon.IsReadyToTrain && !DragonUtils.CanPlayerAffordTrain(dragon) ? Swatches.Buttons.GetDefault() : Swatches.Buttons.GetConfirmActive();

    /// <summary>Coins and fish can be had on the way, but scales have to be found first, so the button names those that are missing.</summary>
    public static string GetTrainText(PlayerDragonData dragon, string price)
    {
        var (scale, needed) = RankUpInfo.Of(dragon).RequiredResources.FirstOrDefault(static cost => cost.Key.IsScale() && Player.GetResourceAmount(cost.Key) < cost.Value);
        return LocalizationManager.GetLocalizedValue("nur_train_train_btn")
            + (needed > 0 ? Numbers.Write($" {FontUtil.GetFontIconStringFromScale(scale)}{Player.GetResourceAmount(scale)}/{needed}") : price);
    }

    /// <summary>At the top level, teachers can only make its ability better.</summary>
    public static string GetLessonText(PlayerDragonData dragon) =>
        LocalizationManager.GetLocalizedValue(dragon.IsAtMaxLevel ? "nur_leveling_ability_btn" : "nur_leveling_lvl_up_btn");

    /// <summary>Of scales and copies it is also told how many the player has.</summary>
    /// <param name="withPrice">Whether coins and fish are listed, which otherwise stand on the button.</param>
    public static List<BaseReward> GetRequirements(PlayerDragonData dragon, bool withPrice)
    {
        var (resources, copies) = RankUpInfo.Of(dragon);
        List<BaseReward> list = [.. resources.Where(cost => withPrice || !IsPrice(cost.Key))
            .Select(static cost => new ResourceReward(cost.Key, cost.Value, cost.Key.IsScale() ? Player.GetResourceAmount(cost.Key) : NoAmount))];
        if (copies > 0)
        {
            list.Add(new DragonReward(dragon.Data!, copies, Player.Dragons.GetAllCopiesCount(dragon)));
        }

        return list;
    }

    /// <summary>The dragon before and after, what else it takes, and the button with the price.</summary>
    public static void OfferTraining(GenericPopupView popup, PlayerDragonData dragon, Action confirm)
    {
        popup.RankUp.Show(dragon);
        if (dragon.Tier > 0)
        {
            popup.InfoBox.InfoText.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("nur_train_levels_anew"), GetPowerAhead(dragon)));
            popup.InfoBox.Show();
        }

        if (GetRequirements(dragon, withPrice: false) is { Count: > 0 } requirements)
        {
            popup.InfoBox.Requirements.Show(requirements, randomizedRewards: true);
            popup.InfoBox.Show();
        }

        var (currency, price) = RankUpInfo.Of(dragon).RequiredResources.LastOrDefault(static cost => IsPrice(cost.Key));
        var text = Numbers.Write($" <style=btn-{(currency == ResourceType.Coin ? "coins" : "fish")}>{price}</style>");
        popup.ConfirmationButton.ShowButton(new(confirm, null, GetTrainText(dragon, text), GetButtonColor(dragon)));
        popup.Close.Show();
    }

    /// <summary>What the dragon can grow to with its next star, by lessons alone. Right after its training it is hardly stronger than before.</summary>
    private static int GetPowerAhead(PlayerDragonData dragon)
    {
        var (kind, trained) = (dragon.Data!, RankUpInfo.Train(dragon));
        var level = trained.Tier < kind.MaxTier ? Math.Min(DatabaseManager.Content.GetTrainLevel(trained.Tier + 1), kind.MaxLevel) : kind.MaxLevel;
        return kind.GetPowerRating(level, trained.Tier, trained.AbilityRank);
    }

    /// <summary>
    /// Names the sheep, for everybody expects a dragon to learn from its battles. Who has too few for the level reads that he can win them; fish that are
    /// missing don't change what his sheep could teach.
    /// </summary>
    public static string TellWayToLevel(PlayerDragonData dragon)
    {
        var (key, level, _) = FindWayToLevel(dragon);
        return Numbers.Fill(LocalizationManager.GetLocalizedValue(key), GetShownLevel(dragon, level));
    }

    /// <summary>For a lesson that ends between two levels, whether more teachers could follow or not.</summary>
    public static string TellProgress(int level) => Numbers.Fill(LocalizationManager.GetLocalizedValue("nur_level_under_way"), level);

    /// <summary>A baby looks weak until it has been trained, and often needs no more than that and a lesson.</summary>
    public static string TellFirstTraining(PlayerDragonData baby) =>
        FindLessonForMore(RankUpInfo.Train(baby), RankUpInfo.Of(baby).RequiredResources.GetValueOrDefault(ResourceType.Fish)) is { Level: var level }
            ? Numbers.Fill(LocalizationManager.GetLocalizedValue("nur_train_baby_levels"), level)
            : LocalizationManager.GetLocalizedValue("nur_train_baby");

    /// <summary>Who brings the next level, and what for. Where the player has the means for several at once, those say more.</summary>
    /// <param name="isWayTold">Whether the page says already where to win sheep.</param>
    public static string TellNextLevels(PlayerDragonData dragon, bool isWayTold = false)
    {
        if (FindLessonForMore(dragon) is { } several)
        {
            return TellLevelInReach(dragon, several);
        }

        var (_, level, lesson) = FindWayToLevel(dragon);
        var power = lesson != null ? GetPowerGain(dragon, lesson) : dragon.Data!.GetPowerRating(level, dragon.Tier, dragon.AbilityRank) - dragon.GetPowerRating();
        var way = isWayTold ? Numbers.Fill(LocalizationManager.GetLocalizedValue("roster_preview_level"), GetShownLevel(dragon, level)) : TellWayToLevel(dragon);
        return Numbers.Fill(LocalizationManager.GetLocalizedValue("nur_next_level"), way, power);
    }

    /// <summary>Where the sheep bring no level, advice counts what the player has more than once, and this page is where it leads to.</summary>
    private static (string Key, int Level, Lesson? Lesson) FindWayToLevel(PlayerDragonData dragon) =>
        Lesson.FindWithSheep(dragon, fish: int.MaxValue) is { } flock ? ("nur_way_to_level", flock.Level, flock)
        : Lesson.Find(dragon, Lesson.FindTeachers(), fish: int.MaxValue) is { } lesson ? ("nur_way_to_level_doubles", lesson.Level, lesson)
        : ("nur_way_to_level_win", dragon.Level + 1, null);

    /// <summary>The level to which those would bring it whom the player can spare.</summary>
    internal static string TellLevelInReach(PlayerDragonData dragon, Lesson lesson) => Numbers.Fill(
        LocalizationManager.GetLocalizedValue("nur_levels_at_once"),
        GetShownLevel(dragon, lesson.Level),
        GetPowerGain(dragon, lesson));

    private static int GetShownLevel(PlayerDragonData dragon, int level) => dragon.FakeLevel + level - dragon.Level;

    /// <summary>What is shown once the teachers are chosen. One of its own kind is sure to make its ability better, too.</summary>
    private static int GetPowerGain(PlayerDragonData dragon, Lesson lesson) => ReleasePreview.Of(dragon, lesson.Teachers).GetPowerGain(dragon);

    /// <summary>By the sheep that a lesson begins with. Nobody thinks of dragons that he would have to give away.</summary>
    /// <param name="reserved">Fish that something else takes.</param>
    /// <returns>None where it would be a single level, or less.</returns>
    private static Lesson? FindLessonForMore(PlayerDragonData dragon, int reserved = 0) =>
        !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial()
        && Lesson.FindWithSheep(dragon, Player.GetResourceAmount(ResourceType.Fish) - reserved) is { } lesson && lesson.Level > dragon.Level + 1
            ? lesson
            : null;

    /// <summary>The last part of the name of what is drawn once for each colour of dragon.</summary>
    public static string GetColorName(DragonClass dragonClass) => dragonClass switch
    {
        DragonClass.Defender => "blue",
        DragonClass.Tactical => "green",
        DragonClass.Valorous => "yellow",
        DragonClass.Cunning => "purple",
        _ => "red",
    };

    public static void TrackFeature(PlayerDragonData dragon) =>
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = dragon.IsReadyToTrain ? TrackingFeature.Training : TrackingFeature.Leveling;

    private static bool IsPrice(ResourceType type) => type is ResourceType.Coin or ResourceType.Fish;
}
