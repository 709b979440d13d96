using Kelvar.Data.OnlineOptions;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells at which level something opens, and how far the player is from it.</summary>
public static class OpeningLevel
{
    /// <param name="key">The text that names the level.</param>
    public static string Tell(string key, Feature feature) => Tell(key, PlayerModel.GetUnlockLevelForFeature(feature));

    /// <inheritdoc cref="Tell(string, Feature)"/>
    /// <param name="separator">A new line where there is no room for both sentences in one.</param>
    public static string Tell(string key, int level, char separator = ' ') =>
        Fill(key, level) + separator + Fill("global_level_so_far", ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel());

    private static string Fill(string key, int level) => Numbers.Fill(LocalizationManager.GetLocalizedValue(key), level);
}
