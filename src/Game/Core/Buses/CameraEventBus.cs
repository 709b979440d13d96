/*
 * Passes camera requests from whoever invokes an event to whoever has connected to it; the bus has
 * no logic and keeps no target, so everything a request needs is in its payload.
 */
using System.Numerics;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Requests to the camera of the exploration map.</summary>
public sealed class CameraEventBus : EventBus
{
    public readonly BusEvent<Vector3> MoveTo = new();
    public readonly BusEvent<Vector3> Pan = new();
    public readonly BusEvent<float> ZoomByDistance = new();
    public readonly BusEvent<float> ZoomToLevel = new();
    public readonly BusEvent<RectTransform, float> LerpTransform = new();
    public readonly BusEvent<float> ReturnLerpTransform = new();
    public readonly BusEvent<bool> FreezeAutoUpdate = new();
}
