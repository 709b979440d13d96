namespace Zodireru.Mvc;

/// <summary>
/// A feature's logic. It connects its handlers to event buses when constructed and disconnects them in
/// <see cref="IDisposable.Dispose"/>; it is updated once a frame, before all managers.
/// </summary>
public interface IController : IDisposable
{
    void Update();
}

/// <summary>A service such as navigation or audio, updated once a frame after all controllers.</summary>
public interface IManager : IDisposable
{
    void Update();
}

/// <summary>A holder of state, which <see cref="Clear"/> drops.</summary>
public interface IModel
{
    void Clear();
}

/// <summary>A feature's bag of bus events; <see cref="ClearEvents"/> drops every listener of every event.</summary>
public interface IEventBus
{
    void ClearEvents();
}

/// <summary>Marks a shared object that is registered as a resource.</summary>
public interface IResource;
