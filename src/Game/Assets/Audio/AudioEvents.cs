/*
 * Turns requests from game code into AudioEvent objects. Each nested class holds the names of one
 * category, and its methods pass the CategoryKey and a sound name through GetPair to
 * AssetDatabase.AudioEventAsset. There the category is a folder under "events" and the name a
 * recording in it, so GetNodeActive asks for "events/Exploration/NodeActive". The strings must
 * match the content exactly, including case, as a mismatch gives null and no error.
 */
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
        public const string CreateSpecial = "CreateSpecial_";
        public const string TapSpecial = "TapSpecial_";
        public const string SpiritMax = "SpiritMax";
        public const string AbilityCharge = "AbilityCharge";
        public const string NextWave = "NextWave";
        public const string Cascade = "Cascade";

        /// <summary>
        /// The member's name becomes part of the sound's name, so renaming a TileType member means
        /// renaming its recording as well, or the lookup gives null.
        /// </summary>
        public static AudioEvent? GetCreateSpecial(TileType tileType) => Get(CategoryKey, CreateSpecial + tileType);

        public static AudioEvent? GetTapSpecial(TileType tileType) => Get(CategoryKey, TapSpecial + tileType);

        public static AudioEvent? GetSpiritMax() => Get(CategoryKey, SpiritMax);

        public static AudioEvent? GetAbilityCharge() => Get(CategoryKey, AbilityCharge);

        /// <summary>
        /// Level 3 asks for "Cascade_3". The level isn't clamped, so one without a recording gives
        /// null rather than the highest there is.
        /// </summary>
        public static AudioEvent? GetCascadeLevel(int level) => Get(CategoryKey, $"{Cascade}_{level}");

        public static AudioEvent? GetNextWave() => Get(CategoryKey, NextWave);
    }

    public static class BookOfDragons
    {
        public const string CategoryKey = "BookOfDragons";
        public const string CollectRunes = "Collect_Runes";

        /// <summary>
        /// Hands out the reference instead of the event, so LoadSync isn't called here and the
        /// caller decides when to load. An unknown sound still gives a reference, that of an empty
        /// pair, not null.
        /// </summary>
        public static AudioBundledRef GetCollectRunesBundledRef() => GetPair(CategoryKey, CollectRunes).BundledRef;
    }

    public static class Exploration
    {
        public const string CategoryKey = "Exploration";
        public const string NodeActive = "NodeActive";
        public const string NodeComplete = "NodeComplete";
        public const string NodeActiveReward = "NodeActiveReward";
        public const string NodeCollectReward = "NodeCollectReward";
        public const string SnakePath = "SnakePath";
        public const string OpenDialogue = "OpenDialogue";
        public const string Transition_HomeToChapter = "Transition_HomeToChapter";
        public const string Transition_ChapterToChapter = "Transition_ChapterToChapter";
        public const string Transition_ChapterToBattle = "Transition_ChapterToBattle";

        public enum Transition
        {
            HomeToChapter = 0,
            ChapterToChapter = 1,
            ChapterToBattle = 2,
        }

        public static AudioEvent? GetNodeActive() => Get(CategoryKey, NodeActive);

        public static AudioEvent? GetNodeComplete() => Get(CategoryKey, NodeComplete);

        public static AudioEvent? GetNodeActiveReward() => Get(CategoryKey, NodeActiveReward);

        public static AudioEvent? GetNodeCollectReward() => Get(CategoryKey, NodeCollectReward);

        public static AudioEvent? GetSnakePath() => Get(CategoryKey, SnakePath);

        public static AudioEvent? GetOpenDialogue() => Get(CategoryKey, OpenDialogue);

        /// <summary>
        /// Maps each transition to its own constant, so the enum members can be renamed without
        /// touching the recordings, unlike the tile types in Battle. A number outside 0 to 2 cast
        /// to Transition gives null.
        /// </summary>
        public static AudioEvent? GetTransition(Transition transition) => transition switch
        {
            Transition.HomeToChapter => Get(CategoryKey, Transition_HomeToChapter),
            Transition.ChapterToChapter => Get(CategoryKey, Transition_ChapterToChapter),
            Transition.ChapterToBattle => Get(CategoryKey, Transition_ChapterToBattle),
            _ => null,
        };
    }

    public static class Guild
    {
        public const string CategoryKey = "Guild";
        public const string GuildCreated = "Guild_Created";

        public static AudioEvent? GetGuildCreated() => Get(CategoryKey, GuildCreated);
    }

    public static class Miscellaneous
    {
        public const string CategoryKey = "Miscellaneous";
        public const string BuildingUpgraded = "BuildingUpgraded";
        public const string SpeedUp = "SpeedUp";
        /// <summary>
        /// The value, not the constant's name, is what has to match the recording.
        /// </summary>
        public const string PlayerLevelUpPopup = "Popup_LevelUpPlayer";
        public const string DragonLevelUpPopup = "Popup_LevelUpDragon";
        public const string PlayerLevelUpReward = "Reward_LevelUpPlayer";
        public const string RankUpAbility = "Rankup_Ability";
        public const string HatcherySpotUnlocked = "Hatchery_SpotUnlocked";

        public static AudioEvent? GetBuildingUpgrade() => Get(CategoryKey, BuildingUpgraded);

        public static AudioEvent? GetSpeedUp() => Get(CategoryKey, SpeedUp);

        public static AudioEvent? GetPlayerLevelUpPopup() => Get(CategoryKey, PlayerLevelUpPopup);

        public static AudioEvent? GetDragonLevelUpPopup() => Get(CategoryKey, DragonLevelUpPopup);

        public static AudioEvent? GetPlayerLevelUpReward() => Get(CategoryKey, PlayerLevelUpReward);

        public static AudioEvent? GetRankUpAbility() => Get(CategoryKey, RankUpAbility);

        public static AudioEvent? GetHatcherySpotUnlocked() => Get(CategoryKey, HatcherySpotUnlocked);
    }

    public static class Rewards
    {
        public const string CategoryKey = "Rewards";
        public const string Reveal = "Reveal";
        public const string Dismiss = "Dismiss";

        public static AudioEvent? GetReveal() => Get(CategoryKey, Reveal);

        public static AudioEvent? GetDismiss() => Get(CategoryKey, Dismiss);

        /// <summary>
        /// The sound's name comes from the number of the rarity, not from its member name: a value
        /// of 2 gives "DragonCard_3Star". Renumbering DragonRarity would therefore change which
        /// recording plays.
        /// </summary>
        public static AudioEvent? GetDragonCard(DragonRarity rarity)
        {
            // An enum can hold a number that has no member, so values below Common or above
            // Legendary are caught before they reach the name.
            if (rarity is < DragonRarity.Common or > DragonRarity.Legendary)
            {
                Log.Warning("Trying to get dragonCard sfx of invalid rarity");
                // With this fallback a card of invalid rarity still asks for a sound.
                rarity = DragonRarity.Common;
            }

            return Get(CategoryKey, $"DragonCard_{(int)rarity + 1}Star");
        }
    }

    public static class Vip
    {
        public const string CategoryKey = "Vip";
        public const string Subscribed = "Subscribed";

        public static AudioEvent? GetSubscribed() => Get(CategoryKey, Subscribed);
    }

    /// <summary>
    /// GetPair gives an empty pair at worst, so Event is read without a null check. The lookup runs
    /// at each call, so a sound that is null now can be found once its bundle has been downloaded.
    /// </summary>
    private static AudioEvent? Get(string category, string id) => GetPair(category, id).Event;

    /// <summary>
    /// The asset is read from AssetDatabase at each call, so a replaced AudioEventAsset counts from
    /// the next request on.
    /// </summary>
    private static AudioEventPair GetPair(string category, string id) => AssetDatabase.AudioEventAsset.GetAudioEventPair(category, id);
}
