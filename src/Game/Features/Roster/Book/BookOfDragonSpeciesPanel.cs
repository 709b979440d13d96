/*
 * Shows one family with its cards and the track of its rewards, and lets the player claim them.
 * The progress isn't stored here: it is read from the player's model, where the number of claimed
 * rewards also points to the next step. Initialize has to set the family before anything else is
 * drawn. The button sends a claim over the event bus, and the answer comes back as
 * OnRewardClaimed, which either redraws the row or starts the collect animation. The events of
 * that animation then move the track on and finally redraw the row.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A family in the book. Each of its dragons that the player has had earns a step of its rewards, which are claimed in their order.</summary>
public sealed partial class BookOfDragonSpeciesPanel : Component
{
    private const string CollectClip = "collect";
    private const string Collected = "collected";
    private const string End = "End";

    private readonly BusConnections _connections = new();

    [Authored] private Label _speciesName;
    [Authored] private Label _speciesCount;
    [Authored] private GameObject _elite;
    [Authored] private Picture _divider;
    [Authored] private GameObject _basicLook;
    [Authored] private GameObject _completeLook;

    /// <summary>The name and the cards, which move into the middle when the rewards are gone.</summary>
    [Authored] private RectTransform _body;
    [Authored] private float _completeDrop = 40;

    [Authored] private GameObject _rewardProgress;
    [Authored] private RectTransform _track;
    [Authored] private Picture _trackFill;
    [Authored] private Picture[] _rewardImages = [];
    [Authored] private GameObject _collectReward;
    [Authored] private Picture _rewardToCollect;

    [Authored, AnimationNeeds(States = [CollectClip], Events = [Collected, End])]
    private AnimationPlayer _animation;
    [Authored] private AnimationEventListener _animationEvents;
    [Authored] private Picture _collectedImage;
    [Authored] private Label _amountCollected;

    /// <summary>
    /// Null until Initialize; the properties below read it unchecked, so OnEnabled tests it first.
    /// </summary>
    private BookFamily _family = null!;

    [Authored]
    public RectTransform[] CardAnchors { get; set; } = [];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BookEventBus BookEvents => ApplicationFacade.GetEventBus<BookEventBus>();

    private List<BookFamilyReward> Steps => _family.Rewards ?? [];

    /// <summary>
    /// Serves as an index into the steps, which therefore have to be listed in the order of
    /// claiming: with 2 claimed, the next is Steps[2], the third.
    /// </summary>
    private int Claimed => Player.GetBookStateClaimedRewards(_family.Id!).Count;

    /// <summary>None once all are claimed.</summary>
    private BookFamilyReward? NextStep => Steps.ElementAtOrDefault(Claimed);

    public void Initialize(BookFamily family)
    {
        _family = family;
        var members = family.Dragons ?? [];
        // One elite member is enough to mark the family; an id without a dragon doesn't count.
        _elite.Active = members.Exists(static guid => DragonDatabase.Get().GetDragonByEntityGuid(guid) is { IsElite: true });
        _speciesName.Text = LocalizationManager.GetLocalizedValue(family.TitleId ?? "");
        _speciesCount.Text = Numbers.OutOf(Player.GetOwnedCountByFamily(family), members.Count);
        ChangeUI();
    }

    /// <summary>Claims the next step if it is earned, and else tells what it is.</summary>
    public void OnRewardButton()
    {
        // An active animation object also serves as the sign that a reward is being collected, and
        // the button stays dead until ChangeUI turns it off.
        if (NextStep is not { } step || _animation.GameObject.Active)
        {
            return;
        }

        if (Player.CanClaim(_family.Id!))
        {
            BookEvents.ClaimReward.Invoke(_family.Id!, step.DragonCount);
        }
        else if (ImageOf(step) is { } image)
        {
            // What isn't a single resource, such as a chest, has no amount and is told as 1.
            BookEvents.ShowTooltip.Invoke(image.Transform, GetRewardIcon(step), $"{ResourceOf(step)?.Amount ?? 1}");
        }
    }

    protected override void OnCreated() => _animationEvents.OnAnimationEvent = (_, reached) =>
    {
        // At this point of the clip the track catches up with the model, having been held one step
        // back. The other event, at the end, redraws the whole row and frees the button.
        if (reached.Name == Collected)
        {
            ShowSteps(Claimed);
        }
        else
        {
            ChangeUI();
        }
    };

    protected override void OnEnabled()
    {
        _connections.Connect(BookEvents.OnRewardClaimed, OnRewardClaimConfirm);
        // Claims aren't heard while the panel is disabled, so a row that already has its family is
        // redrawn.
        if (_family != null)
        {
            ChangeUI();
        }
    }

    protected override void OnDisabled() => _connections.Dispose();

    /// <summary>None for a chest.</summary>
    private static (ResourceType Type, int Amount)? ResourceOf(BookFamilyReward step) =>
        RewardsDatabase.Get().FlattenRewards(step.Reward) is { Count: 1 } entries && entries.First() is var (entity, amount)
        && entity.GetComponent<ResourceRewardData>() is { } resource
            ? (resource.ResourceType, (int)amount)
            : null;

    /// <summary>
    /// Images are found by the number of dragons and not by the place in the list: the step for 1
    /// dragon has image 0. A number beyond the images gives null.
    /// </summary>
    private Picture? ImageOf(BookFamilyReward step) => _rewardImages.ElementAtOrDefault(step.DragonCount - 1);

    /// <summary>The last step has the finer chest.</summary>
    private Sprite? GetRewardIcon(BookFamilyReward step) => ResourceOf(step) is { } resource
        ? AssetDatabase.ResourceIcons.GetIcon(resource.Type)?.Icon
        : AssetDatabase.IconAsset.GetSprite(step == Steps[^1] ? "BoD_Chest_2" : "BoD_Chest_1");

    private void ChangeUI()
    {
        var step = NextStep;
        var canClaim = step != null && Player.CanClaim(_family.Id!);
        // Ends a collect animation that is still running, whatever has caused the redraw.
        _animation.GameObject.Active = false;
        (_basicLook.Active, _completeLook.Active) = (step != null, step == null);
        _divider.Color = step == null ? Swatches.BookOfDragons.GetDividerComplete() : Swatches.BookOfDragons.GetDividerBasic();
        // A complete family has no track, so name and cards move down by the drop, to -40 by
        // default.
        _body.AnchoredPosition = new(0, step == null ? -_completeDrop : 0);
        (_rewardProgress.Active, _collectReward.Active) = (step != null && !canClaim, canClaim);
        _rewardToCollect.Art = step == null ? null : GetRewardIcon(step);
        ShowSteps(Claimed);
    }

    /// <summary>The track runs through what is claimed, and on for a part of the way to the next step.</summary>
    private void ShowSteps(int claimed)
    {
        foreach (var (i, image) in _rewardImages.Index())
        {
            // Slot i belongs to the step for i + 1 dragons, and a slot without a step is hidden
            // with its holder. The checkmark goes by position, so with 2 claimed, slots 0 and 1
            // have it; this fits steps that run 1, 2, 3 without a gap.
            var step = Steps.Find(candidate => candidate.DragonCount == i + 1);
            image.Transform.Parent!.GameObject.Active = step != null;
            image.Art = step == null ? null : claimed > i ? AssetDatabase.IconAsset.GetSprite("BoD_Checkmark") : GetRewardIcon(step);
            // Icons of unclaimed resources are drawn smaller; chests and checkmarks keep their
            // full size.
            image.Transform.LocalScale = new(step != null && claimed <= i && ResourceOf(step) != null ? 0.8f : 1);
        }

        // Four steps have three gaps. The lower bound keeps a family with one step from dividing
        // by zero below, the upper one keeps the index within the images, of which there must be
        // at least two.
        var gaps = Math.Clamp(Steps.Count - 1, 1, _rewardImages.Length - 1);
        _track.SizeDelta = _track.SizeDelta with { X = _rewardImages[gaps].Transform.Parent!.AnchoredPosition.X - _rewardImages[0].Transform.Parent!.AnchoredPosition.X };
        // With 2 of 4 steps claimed this is 1.6 / 3, about 0.53: past the second step at 0.33 and
        // short of the third at 0.67.
        _trackFill.FillAmount = (claimed - 0.4f) / gaps;
    }

    /// <summary>A single resource rises from its step. More than that has the screen of the rewards.</summary>
    private void OnRewardClaimConfirm(string familyId, int count, RewardPayload rewards)
    {
        // Claims of other families come here too and end in a plain redraw, as does a step that
        // has no image to rise from.
        if (familyId != _family.Id || !rewards.IsSingleResource || Steps.Find(step => step.DragonCount == count) is not { } step || ImageOf(step) is not { } image)
        {
            ChangeUI();
            return;
        }

        (_rewardProgress.Active, _collectReward.Active) = (true, false);
        // The model already counts the new claim when the event arrives, so one is taken off to
        // show the track as it was; with 2 claimed it stands at 1 until the clip reports
        // Collected.
        ShowSteps(Claimed - 1);
        // The check for a single resource above makes the first value the whole reward.
        _amountCollected.Text = Numbers.Write($"+{rewards.RawResourcesGiven.Values.First()}");
        _collectedImage.Art = GetRewardIcon(step);
        // Turned on before it is placed and played; from here on the button is blocked.
        _animation.GameObject.Active = true;
        _animation.Transform.Position = image.Transform.Position;
        _animation.Play(CollectClip);
        AudioPlayer.PlayOnce(AudioEvents.BookOfDragons.GetCollectRunesBundledRef().LoadSync());
    }
}
