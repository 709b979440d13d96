/*
 * Starts the store and passes purchases on to an IGameStoreManager, without waiting for either to
 * end. Progress is shared through IapModel: Initialize marks the state as Initializing, and the
 * store manager writes the outcome there later. Callers therefore poll that state, by
 * WaitForInitialization or CanBuyProduct, and a task that faults reaches only the log.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's way into the store.</summary>
public sealed class IapManager : IManager
{
    private readonly BusConnections _connections = new();
    private readonly IapModel _iapModel = ApplicationFacade.GetModel<IapModel>();
    private readonly IGameStoreManager _storeManager;

    public IapManager(IGameStoreManager storeManager)
    {
        _storeManager = storeManager;
        _connections.Connect(ApplicationFacade.GetEventBus<IapEventsBus>().InitializeStoreManager, Initialize);
    }

    public void Initialize()
    {
        _iapModel.State = IapState.Initializing;
        Watch(_storeManager.Initialize());
    }

    public IEnumerator WaitForInitialization()
    {
        while (_iapModel.State == IapState.Initializing)
        {
            yield return null;
        }
    }

    /// <summary>A store that has not started, or before this product went on sale, starts anew for the next time.</summary>
    public bool CanBuyProduct(string offerId)
    {
        // An Initialized store that lacks the offer is set back to Initializing here, so unless
        // the store answers at once this call returns false and a later one may return true. While
        // the state is Initializing, no second start is made.
        if (_iapModel.State is IapState.NotInitialized or IapState.FailedToInitialize
            || (_iapModel.State == IapState.Initialized && !_storeManager.ProductExist(offerId)))
        {
            Initialize();
        }

        return _iapModel.State == IapState.Initialized && _storeManager.ProductExist(offerId);
    }

    public void Purchase(string productId) => Watch(_storeManager.Purchase(productId));

    public bool HasError() => _iapModel.CurrentError != ErrorType.Invalid;

    public void DisplayCurrentError() => _storeManager.DisplayCurrentError();

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        _storeManager.Dispose();
    }

    /// <summary>
    /// Nobody awaits these tasks, so this continuation is what brings their exceptions to light.
    /// </summary>
    private static void Watch(Task work) =>
        work.ContinueWith(static failed => Log.Error("The store has failed", failed.Exception!), CancellationToken.None, TaskContinuationOptions.OnlyOnFaulted, TaskScheduler.Default);
}
