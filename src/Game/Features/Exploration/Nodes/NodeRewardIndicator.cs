using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The bubble over a node that shows what is to be won there.</summary>
public sealed partial class NodeRewardIndicator : Component
{
    [Authored] private Picture _bubble;
    [Authored] private AnimationPlayer _bobbing;
    [Authored] private RewardIconUI _rewardIcon;
    [Authored] private Sprite _restingArt;
    [Authored] private Sprite _activeArt;
    [Authored] private Sprite _cardArt;

    /// <summary>Takes the taps on the bubble of a node that can't be entered yet. They ask what waits there.</summary>
    [Authored] private Button _question;
    [Authored] private bool _isOnPath;

    /// <summary>Lies at the corner of the bubble.</summary>
    [Authored] private Picture _besides;
    [Authored] private Sprite _sheep;

    /// <summary>Those of all colours, by their grade.</summary>
    [Authored] private Sprite[] _allScales = [];

    private Entity? _shown;
    private Action? _tellBesides;
    private bool _holdsCard;

    public void OnHold(Action tell)
    {
        _question.HoldEnter.AddListener(tell);
        _besides.GameObject.GetComponent<Button>()!.HoldEnter.AddListener(tell);
    }

    /// <summary>Of a list it shows the first entry. None hides the bubble.</summary>
    public void Show(Entity? reward)
    {
        _rewardIcon.ResetImage();
        _rewardIcon.Clear();
        var (least, most) = (1, 1);
        RewardsDatabase.Get().GetRewardEntityFromList(ref reward, ref least, ref most, out _);
        RewardsDatabase.Get().GetRewardEntityFromList(ref reward, ref least, ref most, out _);
        _shown = reward;
        GameObject.Active = reward != null;
        _besides.GameObject.Active = false;
        if (RewardsDatabase.GetRewardTypeData(reward) is not { } head)
        {
            return;
        }

        _holdsCard = head.RewardType is RewardType.Dragon or RewardType.Trust or RewardType.Sheep;
        _rewardIcon.SetupUI(new RewardIconUI.Payload(reward!, least, most) { ForExploration = true, Inspectable = true }, head);
        SetActive(false);
    }

    /// <summary>
    /// Other screens send players here for scales and sheep, who have to see at once that they are right. Until there are quests, which bring them too, the
    /// road is the only way, and nothing is to be decided by such a sign.
    /// </summary>
    /// <param name="all">What the battle gives. What the bubble holds itself isn't shown twice.</param>
    public void ShowBesides(IReadOnlyList<Entity> all)
    {
        if (!ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests))
        {
            return;
        }

        var scales = all.Select(ScaleOf).OfType<ResourceType>().ToList();
        var sheep = all.Select(RewardsDatabase.GetSheepReward).FirstOrDefault(static reward => reward != null);
        _besides.GameObject.Active = true;
        if (scales.Count > 0 && ScaleOf(_shown) == null)
        {
            _besides.Art = SignOf(scales);
            _tellBesides = () => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(scales[0], scales.Count == 1);
        }
        else if (sheep != null && RewardsDatabase.GetSheepReward(_shown) == null)
        {
            _besides.Art = _sheep;
            _tellBesides = () => DragonTooltips.Show(DragonDatabase.Get().GetDragonByEntityGuid(sheep.SheepGuid)!);
        }
        else
        {
            _besides.GameObject.Active = false;
        }
    }

    /// <summary>The bubble itself tells only of what it holds.</summary>
    public void TellBesides() => _tellBesides?.Invoke();

    /// <summary>Over the node where the player is, it is golden and bobs.</summary>
    public void SetActive(bool isCurrent)
    {
        _question.GameObject.Active = _isOnPath && !isCurrent;
        _bubble.Art = _holdsCard ? _cardArt : isCurrent ? _activeArt : _restingArt;
        if (isCurrent)
        {
            _bobbing.Play();
        }
        else
        {
            _bobbing.Stop();
        }
    }

    /// <summary>The icon may have borrowed a card.</summary>
    protected override void OnDestroyed() => _rewardIcon.Clear();

    private static ResourceType? ScaleOf(Entity? reward) => RewardsDatabase.GetResourceReward(reward)?.ResourceType is { } type && type.IsScale() ? type : null;

    private Sprite? SignOf(List<ResourceType> scales) => scales.Count == 1
        ? AssetDatabase.ResourceIcons.GetIcon(scales[0])?.Icon
        : _allScales[scales[0].IsOneStarScale() ? 0 : scales[0].IsTwoStarsScale() ? 1 : 2];
}
