/*
 * Lets the floating icon of a producing building show how much is ready, and collects it at a tap.
 * HandleTap puts the icon to rest, Collect sends the request over the ResourcesEventBus, and
 * OnResourceCollected takes the answer and starts the animation. WaitForCollection runs alongside,
 * waits for answer and animation, and then lets the icon update again. The two flags _canUpdate
 * and _hasAnswer carry the state between these steps.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The icon of a building that produces something: a tap collects it.</summary>
public sealed class ResourceCollectionIcon : IWorldMapIcon
{
    /// <summary>
    /// Name of the animator state that WaitForCollection waits for; the trigger that starts it is
    /// written in lower case.
    /// </summary>
    private const string CollectState = "Collect";

    private readonly BusConnections _connections = new();
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();
    private readonly WorldMapIcon _icon;
    private readonly ResourceType _resourceType;
    private readonly BuildingType _buildingType;
    private readonly Sprite? _sprite;
    /// <summary>
    /// False from an accepted tap until WaitForCollection ends. Meanwhile redraws are skipped and
    /// further taps aren't used.
    /// </summary>
    private bool _canUpdate = true;
    private bool _hasAnswer;

    public ResourceCollectionIcon(WorldMapIcon icon, ResourceType resource)
    {
        (_icon, _resourceType) = (icon, resource);
        _buildingType = BuildingUtil.GetGeneratorBuildingTypeForResource(resource);
        _sprite = AssetDatabase.ResourceIcons.GetIcon(resource)?.Icon;
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Without generator data the comparison is with null and gives false, so the store then counts
    /// as not full.
    /// </summary>
    private bool IsStoreFull => Player.GetResourceAmount(_resourceType) >= BuildingUtil.GetGenerator(_resourceType)?.PlayerStorage;

    /// <summary>
    /// A collection cut off while the icon was out of sight must not keep it at rest.
    /// </summary>
    public void OnActivated() => _canUpdate = true;

    public void UpdateVisuals()
    {
        if (!_canUpdate)
        {
            return;
        }

        // A building that still waits to be built shows its own picture, and neither timer nor
        // amount.
        if (Player.BuildingsState.IsBuildingNewlyUnlocked(_buildingType))
        {
            _icon.IconImage.Art = AssetDatabase.IconAsset.GetSprite("Unlocked")?.LoadSync();
            _icon.SetState(ResourceState.HalfFull);
            return;
        }

        _icon.ShowTimer(_buildingType);
        _icon.IconImage.Art = _sprite;
        _icon.SetState(GetState());
    }

    public bool HandleTap()
    {
        // False passes the tap on, and WorldMapNode opens the building instead, for example when
        // the store has no room.
        if (!_canUpdate || IsStoreFull || !Player.IsCollectIconVisible(_resourceType))
        {
            return false;
        }

        (_canUpdate, _hasAnswer) = (false, false);
        // Comes after both flags are reset, so that an answer arriving within this very call isn't
        // wiped out.
        Collect();
        _icon.StartRoutine(WaitForCollection());
        return true;
    }

    private void Collect()
    {
        // Drops the connection of an earlier try, so that one answer isn't handled twice. The new
        // one is made before the request goes out, or a quick answer would be missed.
        _connections.Dispose();
        _connections.Connect(_resourcesEventBus.ResourceCollected, OnResourceCollected);
        _resourcesEventBus.CollectResource.Invoke(_resourceType);
    }

    private ResourceState GetState()
    {
        // Buildings are looked up by the number of their resource. If there is none, the checks
        // below fall through to Empty unless the store is full.
        var producer = Player.Buildings.GetValueOrDefault((int)_resourceType);

        // The first lesson has the player tap something else, and what sparkles must answer a tap.
        return ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial() ? ResourceState.Empty
            : IsStoreFull ? ResourceState.OverFull
            : producer?.IsAtMaxCollection() == true ? ResourceState.Full
            : producer?.ShouldAllowCollection() == true ? ResourceState.HalfFull
            : ResourceState.Empty;
    }

    private void OnResourceCollected(ResourceType resource, int amount)
    {
        _connections.Dispose();
        if (resource != _resourceType)
        {
            // One collection is under way at a time, so that of another building has pushed this one aside.
            if (!_canUpdate)
            {
                Collect();
            }

            return;
        }

        _hasAnswer = true;
        // The answer still counts for an icon out of sight; only the animation and the flight are
        // left out.
        if (!_icon.IsActiveAndEnabled)
        {
            return;
        }

        _icon.CollectAmountText.Text = Numbers.Write($"+{amount}");
        _icon.Animator.SetTrigger("collect");
        _icon.SetState(ResourceState.Empty);
        ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.FlyIn(_resourceType, _icon.Transform.Position);
    }

    /// <summary>The icon rests until the answer is there and the resources have left. A collection that fails gives it back, too.</summary>
    private IEnumerator WaitForCollection()
    {
        const float Patience = 10;
        for (var time = 0f; !_hasAnswer && time < Patience; time += FrameTime.DeltaTime)
        {
            yield return null;
        }

        // Without an answer no animation was triggered, so waiting for its state would be waiting
        // for nothing.
        if (_hasAnswer)
        {
            yield return _icon.Animator.WaitForState(CollectState);
            yield return _icon.Animator.WaitForStateEnd(CollectState);
        }

        // After a timeout the connection is still open, and a late answer would animate an icon
        // that is already back in use.
        _connections.Dispose();
        // Must come before UpdateVisuals, which does nothing while this is false.
        _canUpdate = true;
        UpdateVisuals();
    }
}
