/*
 * Carries the draft meter's signals. ShowDraftNotification takes null when there are no points to
 * remind of.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>The draft meter.</summary>
public sealed class DraftsEventBus : EventBus
{
    public readonly BusEvent ClaimDraftMeter = new();
    public readonly BusEvent<int?> ShowDraftNotification = new();
    public readonly BusEvent BurnMeter = new();
}
