namespace Zodireru.Mvc;

public static partial class ApplicationFacade
{
    // The order of updates is that of these maps' entries: as registered, and a vacated place is taken again, the latest first.
    private static readonly Dictionary<Type, IController> Controllers = [];
    private static readonly List<IController> CachedControllerList = [];

    public static void RegisterController<TController>() where TController : class, IController, new() =>
        RegisterController(new TController());

    public static void RegisterController<TController, TInstance>()
        where TController : class, IController
        where TInstance : class, TController, new() => RegisterController<TController>(new TInstance());

    public static void RegisterController<TController>(TController instance) where TController : class, IController =>
        Controllers.Add(typeof(TController), instance);

    /// <summary>Disposes the controller, then removes it.</summary>
    public static void UnregisterController<TController>() where TController : class, IController
    {
        Find<IController, TController>(Controllers).Dispose();
        Controllers.Remove(typeof(TController));
    }

    /// <summary>Disposes every controller, then removes them all: each can still find everything while it is disposed.</summary>
    public static void ClearAllControllers()
    {
        VisitAll(Controllers, CachedControllerList, static controller => controller.Dispose());
        Controllers.Clear();
    }
}
