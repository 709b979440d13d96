/*
 * Fetches the live events, replaces the ones in BrimloModel and tells listeners over the event
 * bus. A login asks for a sync if the model needs one, and LoadEvents, installed as the handler
 * for that kind of sync, starts the fetch as a routine. The model's IsFetching flag spans the
 * fetch, and WaitForFetch polls it. Converters must be registered before events are read, which
 * the constructor sees to.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Brimlo.Pirro1;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Keeps the live events fresh. The features take the kinds that they understand from the model when it has told them.</summary>
public sealed class BrimloController : IController
{
    private readonly BrimloModel _model = ApplicationFacade.GetModel<BrimloModel>();
    private readonly BrimloEventBus _eventBus = ApplicationFacade.GetEventBus<BrimloEventBus>();
    private readonly GameSyncModel _sync = ApplicationFacade.GetModel<GameSyncModel>();
    private readonly BusConnections _connections = new();
    /// <summary>
    /// The latest fetch, running or finished; null until the first one starts.
    /// </summary>
    private Routine? _fetch;

    public BrimloController()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, UpdateBrimloIfRequired);
        _sync.GameSyncData[GameSyncType.Brimlo].Install(LoadEvents);
        RegisterBrimloTypeConverters();
        // Content is reached statically and outlives this controller, so Dispose has to put
        // another context in place of this one.
        DatabaseManager.Content.RewardContext = new PlayerRewardContext(ApplicationFacade.GetModel<PlayerModel>(), _model);
    }

    /// <summary>Teaches the reader of live events the game's own types. To be called before the first event is read.</summary>
    public static void RegisterBrimloTypeConverters()
    {
        ConverterFactoryDatabase.Register<float>(new JValueConverterFactory<LegacyFloatConverter>());
        ConverterFactoryDatabase.Register<double>(new JValueConverterFactory<LegacyDoubleConverter>());
        ConverterFactoryDatabase.Register<Color>(new JTokenConverterFactory<ColorConverter>());
        ConverterFactoryDatabase.Register<Vector2>(new JTokenConverterFactory<Vector2Converter>());
        ConverterFactoryDatabase.Register<Vector3>(new JTokenConverterFactory<Vector3Converter>());
        ConverterFactoryDatabase.Register<Vector4>(new JTokenConverterFactory<Vector4Converter>());
        RegisterReference<DragonDataReference, DragonData>();
        RegisterReference<DraftBoxReference, DraftBoxData>();
        RegisterReference<IntCurveData.IntCurveDataReference, IntCurveData>();
        RegisterReference<DoubleCurveData.DoubleCurveDataReference, DoubleCurveData>();
        RegisterReference<TieredQuestData.TieredQuestDataReference, TieredQuestData>();
        RegisterReference<RewardsDatabase.RewardsDatabaseReference, RewardTypeData>();
        ConverterFactoryDatabase.Register<LocalizationAssetReference>(new JValueConverterFactory<LocalizationReferenceConverter>());
        ConverterFactoryDatabase.Register<InterstitialTemplateAssetReference>(new JValueConverterFactory<InterstitialTemplateReferenceConverter>());
    }

    /// <summary>Ends when no fetch is under way. The village is dressed only once, so the boot doesn't build it before.</summary>
    public static IEnumerator WaitForFetch()
    {
        while (ApplicationFacade.GetModel<BrimloModel>().IsFetching)
        {
            yield return null;
        }
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _fetch?.Stop();
        _connections.Dispose();
        DatabaseManager.Content.RewardContext = new FirstLevelRewards();
    }

    /// <summary>
    /// The key is the base type DataReference&lt;TData&gt;, while the converter is given the
    /// concrete TReference. Two reference types for the same data would therefore share one key.
    /// </summary>
    private static void RegisterReference<TReference, TData>() where TReference : DataReference<TData>, new() where TData : class, IComponent =>
        ConverterFactoryDatabase.Register<DataReference<TData>>(new ConverterFactory<BrimloDataReferenceConverter<TReference, TData>>());

    private void UpdateBrimloIfRequired()
    {
        if (_model.BrimloNeedUpdate())
        {
            _sync.ForceSync(GameSyncType.Brimlo);
        }
    }

    private void LoadEvents()
    {
        // A stopped fetch doesn't get to lower IsFetching, so the flag stays up until its
        // successor is through.
        _fetch?.Stop();
        // Raised before the start, since the routine itself lowers it; raised afterwards, it could
        // stay up for good if the routine ended at once.
        _model.IsFetching = true;
        _fetch = RuntimeHook.StartRoutine(YieldLoadEvents());
    }

    /// <summary>The known events stay until the next ones are there: a slow or lost answer takes no offer away.</summary>
    private IEnumerator YieldLoadEvents()
    {
        // Events gather in a list of their own, so the model stays untouched while the answer is
        // on its way. Only the failure callback clears isAnswered; an answer without events is
        // still an answer and empties the model.
        var (events, isAnswered) = (new List<BrimloEvent>(), true);
        yield return ApplicationFacade.GetService<ActiveEventFetcher>()!.GetActiveEvents(events, failed: () => isAnswered = false);
        // Lowered after a failure too, or whoever is in WaitForFetch would go on waiting. Nothing
        // yields from here to the end, so the model is filled in the same step.
        _model.IsFetching = false;
        if (isAnswered)
        {
            // Letters and news come and go with them.
            if (_model.BrimloEvents.Count > 0 && !_model.BrimloEvents.Select(static live => live.TrackingId).SequenceEqual(events.Select(static live => live.TrackingId)))
            {
                // Reached only if events were known before and their tracking ids differ, order
                // included: A, B against B, A counts as a change, while the first load does not.
                _sync.ForceSync(GameSyncType.MessageCenter);
            }

            // Cleared only now because the comparison above needs the old events. The list object
            // stays the same, so whoever holds it sees the new content.
            _model.BrimloEvents.Clear();
            _model.BrimloEvents.AddRange(events);
            // Reads the list that was just filled, and has to be done before listeners hear of the
            // update.
            UpdateRewards();
            _sync.SyncReceived(GameSyncType.Brimlo);
        }
        else
        {
            _sync.SyncFailed(GameSyncType.Brimlo);
        }

        // Fires after a failure as well, when the events are still the earlier ones.
        _eventBus.BrimloUpdated.Invoke();
    }

    private void UpdateRewards()
    {
        // Rebuilt from scratch out of BrimloEvents. An event that fails validation is missing only
        // here and stays among the live events; its TemporalName goes along to name it in the
        // warnings.
        _model.RewardEvents.Clear();
        _model.RewardEvents.AddRange(_model.BrimloEvents.OfType<BonusRewardEventV2>().Where(bonus => GenericValidator.IsValid(bonus, bonus.TemporalName)));
    }
}
