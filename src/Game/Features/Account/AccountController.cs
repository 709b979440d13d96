using OmbrelNet.RateApp;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the system not to hold its question for a rating back: the game counts the days itself.</summary>
public sealed class AccountController : IController
{
    public AccountController() => ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone
        .ConnectOnce(static () => ApplicationFacade.GetService<IRateAppManager>()!.SetRateAppProperties(0, 0));

    public void Update()
    {
    }

    public void Dispose()
    {
    }
}
