using Kelvar.Core;

namespace Kelvar;

/// <summary>Requests for pictures from the content-delivery network.</summary>
public sealed class CdnEventBus : EventBus
{
    public readonly BusEvent PreloadImages = new();
}
