using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Ui;

/// <summary>Screens and popups without the rest of the game, on a clock that the test moves. An error in the log fails the test.</summary>
public sealed class TestNavigation : IServiceProvider, IDisposable
{
    /// <summary>Hundreds of popups asked for at once come and go one after the other.</summary>
    private const int MostFrames = 30_000;

    private readonly Action<LogLevel, string> _oldSink = Log.Sink;
    private readonly List<string> _errors = [];

    /// <param name="templates">Views that only the test has, by name.</param>
    public TestNavigation(params IEnumerable<(string Name, string Text)> templates)
    {
        Log.Sink = (level, message) => _errors.AddRange(level == LogLevel.Error ? [message] : []);
        var files = TemplateFiles.OfProgram();
        foreach (var (name, text) in templates)
        {
            files.With(name, text);
        }

        Templates.Use(files);
        ApplicationFacade.BindServiceProvider(this);
        Startup.BootstrapBeforeLoad();
        RuntimeHook.OnUpdate += ApplicationFacade.Update;
        ApplicationFacade.RegisterModel<ApplicationModel>();
        ApplicationFacade.RegisterModel<BackButtonModel>();
        ApplicationFacade.RegisterModel<ErrorModel>();
        ApplicationFacade.RegisterModel<FloatingNotificationModel>();
        ApplicationFacade.RegisterModel<TutorialsModel>();
        ApplicationFacade.RegisterManager<CanvasManager>();
        Manager = ApplicationFacade.RegisterManager<KelvarNavigationManager>();
        var texts = ApplicationFacade.RegisterManager<LocalizationLoader>();
        texts.LoadCoreLocalization();
        texts.LoadMainLocalizations();
        ApplicationFacade.RegisterController<BackButtonController>();
        ApplicationFacade.RegisterController<ClosingController>();
        Manager.InitializeManager();
        ApplicationFacade.RegisterResource(new ErrorPopupPool(Templates.Get<ErrorPopupHandler>(nameof(ErrorPopupHandler)), initialCapacity: 1));
        Finish(Manager.InitializeViews());

        // Throttled events drop what comes in the very first second.
        Stage.Run(seconds: 1);
    }

    public TestStage Stage { get; } = new();

    public Dictionary<Type, object> Services { get; } = [];

    public KelvarNavigationManager Manager { get; }

    public KelvarNavigationModel Model => Manager.Model;

    public void Finish(PromiseBase? operation) => RunUntil(() => operation!.IsDone);

    /// <summary>Lets all operations and animations come to their end.</summary>
    public void Settle()
    {
        RunUntil(() => Model.NavigationQueue.Count == 0);
        Stage.Run(frames: 30);
    }

    /// <summary>The errors logged since the last look, for tests that expect some.</summary>
    public IReadOnlyList<string> TakeErrors()
    {
        var errors = _errors.ToArray();
        _errors.Clear();
        return errors;
    }

    /// <summary>No service is needed here.</summary>
    public object? GetService(Type serviceType) => Services.GetValueOrDefault(serviceType);

    public void Dispose()
    {
        Model.ContextRoot!.GameObject.Destroy();
        Stage.Run();
        Startup.Deinitialize();
        RuntimeHook.Deinitialize();
        ApplicationFacade.BindServiceProvider(null);
        Stage.Run();
        Stage.Dispose();
        Templates.Use(TemplateFiles.OfProgram());
        Log.Sink = _oldSink;
        Assert.Empty(_errors);
    }

    private void RunUntil(Func<bool> condition)
    {
        for (var frame = 0; !condition(); frame++)
        {
            Assert.True(frame < MostFrames, "The navigation didn't come to rest.");
            Stage.Run();
        }
    }
}
