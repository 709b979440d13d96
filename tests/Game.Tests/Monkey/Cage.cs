using Kelvar.Battle;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>The game that the monkey is let into: how it starts, how time passes in it, and what becomes of its connection.</summary>
internal sealed class Cage(string? player, string language, Diary diary) : IDisposable
{
    private const float Frame = 1 / 30f;

    private readonly Traffic _traffic = new();
    private Cable? _cable;
    private TamperingWeb? _web;
    private float _outage;
    private float _delay;

    public Tourist Tourist { get; } = new(player, language);

    public Stage Stage => Tourist.Stage.Stage;

    public Hands Hands => Tourist.Stage.Hands;

    public ServiceWorld World => Tourist.World;

    public static bool IsInGame => Startup.AppIsBound && Tourist.Screen.ContextRoot.IsAlive && !SplashScreenView.IsShown;

    public static bool IsLoading => !IsInGame || Tourist.Screen is { NavigationQueue.Count: > 0 } or { LoadingView.GameObject.Active: true };

    public static bool IsUncovered => !IsLoading && CorePopup.OpenCount == 0 && Tourist.Screen.CurrentPopup == null && !Tourist.Screen.IsToolTipDisplayed();

    public static bool IsLearning => IsInGame && ApplicationFacade.GetModel<TutorialsModel>().IsLeading();

    public static BattleManager? Battle => IsInGame && ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage != null ? battle : null;

    private static bool IsConnected => IsInGame && ApplicationFacade.GetModel<LoginModel>().IsConnected();

    /// <summary>A player sees that there is nothing to do but wait.</summary>
    private bool IsBusy => CorePopup.OpenCount == 0
        ? IsLoading || _traffic.IsAnswerDue || (IsUncovered && Battle is { IsAtRest: false })
        : CorePopup.OpenCount == 1 && NetworkUtil.Reconnect is { IsAlive: true, IsOpen: true };

    /// <summary>Whether answers fail to come for a reason that the player can't see.</summary>
    private bool IsCutOff => _cable!.IsPulled || _cable.IsDammed;

    public void Open()
    {
        _cable?.Dispose();
        _cable = new Cable(Tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _web?.Dispose();
        _web = new TamperingWeb();
        _web.Attach(Tourist.Game);
        World.SkipsTutorials = false;
        Tourist.Game.Start();
        Tourist.Until(() => IsInGame || CorePopup.OpenCount > 0, "the game to open");
        Pass(3);
        Wait();
    }

    /// <summary>The next game begins also when the end of this one brings an error to light.</summary>
    public void Restart(TimeSpan absence, Action<KeptPlayer>? meanwhile = null)
    {
        try
        {
            Tourist.Leave();
        }
        finally
        {
            Tourist.Restart(absence, meanwhile, arrives: false);
            Open();
        }
    }

    public void Dispose()
    {
        _cable?.Dispose();
        _web?.Dispose();
        Tourist.Dispose();
    }

    public void Cut() => _cable!.Break();

    /// <param name="arrives">Whether the server gets the next command, so that only its answer is lost.</param>
    public void LoseNext(bool arrives, float outage)
    {
        _outage = outage;
        _cable!.PullAt("n.", arrives);
    }

    /// <summary>The same for calls of the web services, of which guilds and names are made.</summary>
    public void LoseNextCalls(int count, bool arrive) => _web!.LoseNext(count, arrive);

    /// <summary>Keeps all answers back for some seconds.</summary>
    public void Delay(float seconds)
    {
        _delay = seconds;
        _cable!.Dam();
    }

    /// <summary>From now on the connection is as good as it can be.</summary>
    public void MendConnection()
    {
        _cable!.Disarm();
        _web!.LoseNext(0, arrive: true);
        (_outage, _delay) = (0, 0);
    }

    /// <summary>Lets everything come to rest that does so within a few seconds.</summary>
    public void Wait()
    {
        Pass(0.5f);
        for (var waited = 0f; waited < 8 && IsBusy; waited += 0.5f)
        {
            Pass(0.5f);
        }
    }

    /// <summary>Lets only a few frames pass, unless that would leave the game no chance to learn what goes on.</summary>
    public void Hurry(int frames)
    {
        if (IsConnected && !IsCutOff)
        {
            Tourist.Stage.Run(frames, Frame);
        }
        else
        {
            Wait();
        }
    }

    /// <summary>Time passes slowly while the game waits for others, unless they can't be heard.</summary>
    /// <param name="frame">How long one lasts at the most.</param>
    public void Pass(float seconds, float frame = Frame)
    {
        for (var passed = 0f; passed < seconds;)
        {
            var step = IsCutOff ? frame : _traffic.IsAnswerDue ? Frame / 32 : IsLoading || !IsConnected ? Frame / 2 : frame;
            if (step < Frame)
            {
                Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
            }
            else if (IsCutOff)
            {
                Repair(step);
            }

            Tourist.Stage.Run(seconds: step);
            passed += step;
        }
    }

    private void Repair(float passed)
    {
        if (_cable!.IsPulled && (_outage -= passed) <= 0)
        {
            diary.Note("the cable is plugged in again");
            _cable.PlugIn();
        }

        if (_cable.IsDammed && (_delay -= passed) <= 0)
        {
            diary.Note("the late answers come");
            _cable.Undam();
        }
    }
}
