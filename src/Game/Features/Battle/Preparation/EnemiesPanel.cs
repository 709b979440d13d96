/*
 * Fills the enemy part of the preparation screen with up to three pooled cards, the leader's and
 * those of two others, and with a quest's challenge and its reward. Setup places the cards,
 * decides whether the challenge is visible and then centres the panel by both results.
 * RefreshChallengeText afterwards sets the marks for a given team. Setup only adds cards, so
 * LeaveView has to give the old ones back before another Setup. A card keeps its enemy, from which
 * the tooltip is filled when it opens.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Who waits in the coming battle, and the challenge that a quest sets the team.</summary>
public sealed partial class EnemiesPanel : Component
{
    /// <summary>
    /// Cards borrowed from the pool and not yet given back. Their number also tells Setup whether
    /// just two enemies are shown.
    /// </summary>
    private readonly List<DragonCardUI> _cards = [];

    [Authored] private RectTransform _firstEnemy;
    [Authored] private RectTransform _boss;
    [Authored] private RectTransform _secondEnemy;
    [Authored] private GameObject _challengeGroup;
    [Authored] private Label _challengeText;
    [Authored] private GameObject _completionMark;
    [Authored] private GameObject _challengeIcon;
    [Authored] private RewardIconUI _challengeReward;

    /// <summary>Neither a challenge nor the health of a great dragon takes it.</summary>
    public bool HasRoomBelow => !_challengeGroup.Active && !Battle.SetupInfo.Type.IsAlpha();

    /// <summary>
    /// Looked up at each use, so a tooltip goes by the battle that is current when it opens.
    /// </summary>
    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>Lets a card that is held tell how its dragon fights in this battle.</summary>
    public static void LetTell(DragonCardUI card, BattleDragonData enemy) =>
        card.GetOrCreateInspector().ReadyInspection(enemy, item => DragonTooltips.Open(item, panel => OnEnemySetTooltip(enemy, panel)));

    /// <summary>A great dragon is shown alone.</summary>
    public void Setup(BattleData battle, int alphaHp)
    {
        var isAlpha = Battle.SetupInfo.Type.IsAlpha();
        // With an empty list both ElementAtOrDefault calls below give null, and ShowEnemy leaves
        // those places bare.
        var others = isAlpha ? [] : BattleDatabase.Get().GetFacesBesideLeader(battle).ToList();
        ShowEnemy(battle.Bosses?.FirstOrDefault(), _boss, alphaHp);
        ShowEnemy(others.ElementAtOrDefault(0), _firstEnemy, alphaHp);
        ShowEnemy(others.ElementAtOrDefault(1), _secondEnemy, alphaHp);
        // Has to be settled before the centring below, which depends on whether the group is
        // visible.
        _challengeGroup.Active = SetupChallenge();

        // A leader with a single friend shares the middle with him.
        var isPair = _cards.Count == 2 && !_challengeGroup.Active;
        // Moves the whole panel back by half the distance of the first place: if that is at -200,
        // the panel goes to 100, and the card ends up at -100. Otherwise 0 undoes a shift left by
        // an earlier battle.
        Transform.AnchoredPosition = new Vector2(isPair ? -_firstEnemy.AnchoredPosition.X / 2 : 0, 0);
    }

    /// <summary>
    /// Switches only the mark and the icon, of which exactly one is active. Without a challenge id
    /// nothing counts as completed. Setup doesn't touch either, so they are right only after this
    /// call.
    /// </summary>
    public void RefreshChallengeText(List<PlayerDragonData> team)
    {
        var isCompleted = Battle.SetupInfo.ChallengeDataId is { Length: > 0 } challenge
            && ApplicationFacade.GetModel<TieredQuestsModel>().HasCompletedChallenge(challenge, team);
        (_completionMark.Active, _challengeIcon.Active) = (isCompleted, !isCompleted);
    }

    public void LeaveView()
    {
        foreach (var shown in _cards)
        {
            // A foreach variable can't be passed by ref, hence the copy.
            var card = shown;
            DragonCardPool.GiveBack(ref card);
        }

        // OnDestroyed calls this method again, and the emptied list keeps a card from being given
        // back twice.
        _cards.Clear();
    }

    protected override void OnDestroyed() => LeaveView();

    /// <summary>
    /// What the parameter means depends on the type: a colour, a species code, a dragon or a
    /// rarity. A rarity that can't be parsed falls through to the empty text, as does an unlisted
    /// type.
    /// </summary>
    private static string GetChallengeText(ChallengeData challenge)
    {
        var (amount, parameter) = (challenge.Amount, challenge.ArgumentParameter ?? "");
        return challenge.ChallengeArgumentType switch
        {
            ChallengeArgumentType.Crossbreed => Format("global_quests_crossbreed", amount),
            ChallengeArgumentType.Unique => Format("global_quests_unique", amount),
            ChallengeArgumentType.Color => Format("global_quests_colour", amount, Format($"ab_class_{parameter.ToLowerInvariant()}")),
            ChallengeArgumentType.Species =>
                Format("global_quests_species", amount, LocalizationUtils.GetDragonSpecies(EnumExtensions.GetSpeciesFromCode(parameter.ToLowerInvariant()))),
            ChallengeArgumentType.Dragon => Format("global_quests_specific", LocalizationUtils.GetDragonName(parameter)),
            ChallengeArgumentType.Rarity when Enum.TryParse<DragonRarity>(parameter, ignoreCase: true, out var rarity) =>
                Format("global_quests_rarity", amount, (int)rarity + 1),
            _ => "",
        };

        static string Format(string key, params object[] values) => Numbers.Fill(LocalizationManager.GetLocalizedValue(key), values);
    }

    private static void OnEnemySetTooltip(BattleDragonData enemy, BattleAbilityPreviewPanel panel)
    {
        var kind = enemy.Data;
        panel.SetupCommon(kind, isEnemy: true);
        if (enemy.HasAbility && AbilitiesDatabase.Get().GetAbilityData(kind.Ability) is { } ability)
        {
            panel.Ability.Show(ability, enemy.AbilityRank, hideRank: false, Swatches.DragonClasses.GetPalette(kind.ClassType), "", TurnRestriction.Enemy);
        }
        else
        {
            panel.HideRole();
        }

        // In a raid the stars stand for both numbers, so a dragon with 5 shows 5 of 5, whatever
        // its tier.
        var isRaid = Battle.SetupInfo.Type == BattleType.WorldAlpha;
        panel.StarTiers.ShowWithActiveTiers(isRaid ? kind.Stars : enemy.Tier, isRaid ? kind.Stars : kind.MaxTier);
        panel.Stamina.Show(Numbers.Write(enemy.AdjustedHp));
        if (!kind.Species.IsAlphaSpecies())
        {
            panel.Power.Show(Numbers.Write(enemy.GetPowerRating()));
        }

        panel.EnemyTag.Show();
        panel.ShowNote(BattleDragonTooltip.TellWeakness(kind.ClassType));
    }

    private void ShowEnemy(BattleEnemy? settings, RectTransform place, int alphaHp)
    {
        // Returns before a card is borrowed, so an empty place doesn't count towards the pair in
        // Setup.
        if (settings == null)
        {
            return;
        }

        var enemy = BattleWaveData.CreateEnemy(Battle.Content, settings, alphaHp);
        var card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        _cards.Add(card);
        card.PlaceUnder(place);
        card.ShowDragonBasics(enemy.Data);
        if (!Battle.SetupInfo.Type.IsAlpha())
        {
            card.ShowRole(enemy.Data);
        }

        LetTell(card, enemy);
    }

    /// <summary>
    /// Tells whether the group may be seen. The text may already be written when it returns false,
    /// which does no harm as Setup then hides the group.
    /// </summary>
    private bool SetupChallenge()
    {
        if (Battle.SetupInfo.ChallengeDataId is not { Length: > 0 } id || TieredQuestsDatabase.Get().GetChallengeDataById(id) is not { } challenge)
        {
            return false;
        }

        _challengeText.Text = GetChallengeText(challenge);
        _challengeReward.Clear();
        var rewards = RewardsDatabase.Get();
        if (rewards.GetRewardsForName(Battle.SetupInfo.ChallengeRewardId) is not [var first, ..])
        {
            Log.Warning("Error with Challenge Reward");
            return false;
        }

        // A chest goes first and stands for the whole reward. Only without one is the first
        // container looked into.
        if (RewardUtil.GetSingleChestReward(rewards.GetEntityByName(Battle.SetupInfo.ChallengeRewardId)?.Guid) is { } chest)
        {
            _challengeReward.SetupChest(chest.AdditionalData, chest.Guid ?? "");
            return true;
        }

        return ShowChallengeReward(first);
    }

    private bool ShowChallengeReward(Entity container)
    {
        var (reward, min, max, isAllScale) = RewardsDatabase.Get().PreviewContainer(container);
        // The order matters: random sheep and all-scale rewards have displays of their own and
        // must be caught before the general case. That one needs a concrete reward, so a missing
        // one, a list or a weighted draw gives false, and the whole challenge stays hidden.
        if (RewardUtil.GetRandomSheepSetup(container) is { } sheep)
        {
            _challengeReward.SetupRandomSheep(sheep.Rarity, sheep.Amount);
        }
        else if (isAllScale)
        {
            _challengeReward.SetupUIAllScale(min, max);
        }
        else if (reward?.GetComponent<RewardTypeData>() is { RewardType: not (RewardType.List or RewardType.Weighted) })
        {
            _challengeReward.SetupUI(new RewardIconUI.Payload(reward, min, max) { ShowMaxedPower = true, ShowMaxedTier = true, Inspectable = true });
        }
        else
        {
            return false;
        }

        return true;
    }
}
