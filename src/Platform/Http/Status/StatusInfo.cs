using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Keeps the last answer of the status service, and has its list of disabled services obeyed.</summary>
[Service(typeof(StatusInfo))]
[method: Inject]
public sealed class StatusInfo(IDisabledServicesUpdater disabledServices)
{
    public StatusStruct? Info
    {
        get;
        set
        {
            field = value;
            disabledServices.Set(value?.DisableServices);
        }
    }

    public void Reset() => Info = null;
}
