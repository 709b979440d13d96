/*
 * Measures a stage's frame while 20 promises run, one event with 20 listeners, and the lookup of
 * an event bus. The set-up connects the facade's update to the runtime hook and creates the
 * promises and listeners once, so that the measured methods only run them. The clean-up clears the
 * facade before it takes the hook down.
 */
using System.Collections;
using BenchmarkDotNet.Attributes;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Benchmarks;

/// <summary>What an ordinary frame and an ordinary event cost. Neither may allocate, or the game stutters.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class FrameBenchmarks
{
    private const int Listeners = 20;

    private readonly BusEvent<int, string> _event = new();
    private readonly Stage _stage = Stage.Open(TimeProvider.System);
    private int _heard;

    [GlobalSetup]
    public void SetUp()
    {
        RuntimeHook.Initialize();
        RuntimeHook.OnUpdate += ApplicationFacade.Update;
        ThreadUtility.InitializeUtility();
        ApplicationFacade.RegisterManager<Manager>();
        ApplicationFacade.RegisterEventBus<Bus>();
        for (var i = 0; i < Listeners; i++)
        {
            // Each listener adds the number it gets, so one event with 1 raises the sum by 20.
            _event.Connect((number, _) => _heard += number);
            _ = new EnumeratorPromise(Endless(), true);
        }
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        ApplicationFacade.ClearAll();
        RuntimeHook.Deinitialize();
    }

    [Benchmark]
    public void Frame_with_20_running_promises() => _stage.RunFrame();

    [Benchmark]
    public void Event_with_20_listeners() => _event.Invoke(1, "egg");

    [Benchmark]
    public Bus Look_up_of_a_bus() => ApplicationFacade.GetEventBus<Bus>();

    /// <summary>
    /// Never ends, so all 20 promises are still running in whichever frame is measured.
    /// </summary>
    private static IEnumerator Endless()
    {
        while (true)
        {
            yield return null;
        }
    }

    public sealed class Bus : EventBus;

    public sealed class Manager : IManager
    {
        public void Update()
        {
        }

        public void Dispose()
        {
        }
    }
}
