using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The game's named sounds. One that the content lacks is none, and the sound player plays nothing for it.</summary>
public static class AudioEvents
{
    public static class Battle
    {
        public const string CategoryKey = "Battle";

        public static AudioEvent? GetCreateSpecial(TileType tileType) => Get(CategoryKey, $"CreateSpecial_{tileType}");

        public static AudioEvent? GetTapSpecial(TileType tileType) => Get(CategoryKey, $"TapSpecial_{tileType}");

        public static AudioEvent? GetSpiritMax() => Get(CategoryKey, "SpiritMax");

        public static AudioEvent? GetAbilityCharge() => Get(CategoryKey, "AbilityCharge");

        public static AudioEvent? GetCascadeLevel(int level) => Get(CategoryKey, $"Cascade_{level}");

        public static AudioEvent? GetNextWave() => Get(CategoryKey, "NextWave");
    }

    public static class BookOfDragons
    {
        public const string CategoryKey = "BookOfDragons";

        public static AudioEvent? GetCollectRunes() => Get(CategoryKey, "Collect_Runes");
    }

    public static class Exploration
    {
        public const string CategoryKey = "Exploration";

        public enum Transition
        {
            HomeToChapter = 0,
            ChapterToChapter = 1,
            ChapterToBattle = 2,
        }

        public static AudioEvent? GetNodeActive() => Get(CategoryKey, "NodeActive");

        public static AudioEvent? GetNodeComplete() => Get(CategoryKey, "NodeComplete");

        public static AudioEvent? GetNodeActiveReward() => Get(CategoryKey, "NodeActiveReward");

        public static AudioEvent? GetNodeCollectReward() => Get(CategoryKey, "NodeCollectReward");

        public static AudioEvent? GetSnakePath() => Get(CategoryKey, "SnakePath");

        public static AudioEvent? GetOpenDialogue() => Get(CategoryKey, "OpenDialogue");

        public static AudioEvent? GetTransition(Transition transition) => Get(CategoryKey, $"Transition_{transition}");
    }

    public static class Guild
    {
        public const string CategoryKey = "Guild";

        public static AudioEvent? GetGuildCreated() => Get(CategoryKey, "Guild_Created");
    }

    public static class Miscellaneous
    {
        public const string CategoryKey = "Miscellaneous";

        public static AudioEvent? GetBuildingUpgrade() => Get(CategoryKey, "BuildingUpgraded");

        public static AudioEvent? GetSpeedUp() => Get(CategoryKey, "SpeedUp");

        public static AudioEvent? GetPlayerLevelUpPopup() => Get(CategoryKey, "Popup_LevelUpPlayer");

        public static AudioEvent? GetDragonLevelUpPopup() => Get(CategoryKey, "Popup_LevelUpDragon");

        public static AudioEvent? GetPlayerLevelUpReward() => Get(CategoryKey, "Reward_LevelUpPlayer");

        public static AudioEvent? GetRankUpAbility() => Get(CategoryKey, "Rankup_Ability");

        public static AudioEvent? GetHatcherySpotUnlocked() => Get(CategoryKey, "Hatchery_SpotUnlocked");
    }

    public static class Rewards
    {
        public const string CategoryKey = "Rewards";

        public static AudioEvent? GetReveal() => Get(CategoryKey, "Reveal");

        public static AudioEvent? GetDismiss() => Get(CategoryKey, "Dismiss");

        public static AudioEvent? GetDragonCard(DragonRarity rarity)
        {
            if (rarity is < DragonRarity.Common or > DragonRarity.Legendary)
            {
                Log.Warning("Trying to get dragonCard sfx of invalid rarity");
                rarity = DragonRarity.Common;
            }

            return Get(CategoryKey, $"DragonCard_{(int)rarity + 1}Star");
        }
    }

    public static class Vip
    {
        public const string CategoryKey = "Vip";

        public static AudioEvent? GetSubscribed() => Get(CategoryKey, "Subscribed");
    }

    private static AudioEvent? Get(string category, string id) => AssetDatabase.AudioEventAsset.GetAudioEvent(category, id);
}
