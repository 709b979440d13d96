/*
 * Checks spans and their listeners, the codes and texts of nested errors, and the delivery of
 * debug events. Listener records the calls it gets and keeps the last span, so its attributes can
 * be read after the record has been closed. Failure builds error chains from the numbers in
 * Reason, and Number is a minimal event whose value shows the order of arrival.
 */
using Ombrel.Inklet;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.Monitoring;
using OmbrelNet.Telemetry;

namespace Kelvar.Platform.Tests.Core;

public sealed class TelemetryTests
{
    [Fact]
    public void Listeners_get_each_span_once_with_its_numbers()
    {
        var listener = new Listener();
        // The null entry is skipped and the listener listed twice is called twice, which gives two
        // starts and two stops for one record.
        using var provider = new TracerProvider(new AggregateListener([listener, null, listener]), maxAttributes: 3);
        var tracer = provider.CreateTracer("net", "1.0", null);

        using (var record = tracer.StartRecord("request"))
        {
            record.IncrementMetric("size", 3);
            // Metrics of the same name add up: 3 and 4 are read back as 7.
            record.IncrementMetric("size", 4);
            record.SetAttribute(new AttributeKey<string>("url"), "a");
            record.SetAttribute(new AttributeKey<string>("one too many"), null!);
        }

        Assert.Equal(["start", "start", "stop", "stop"], listener.Events);
        Assert.True(listener.Last!.TryGetAttribute("size", out var size));
        Assert.Equal(7, size);
        // The library's own attribute counts towards the limit of three, so after "size" and "url"
        // there is no room for the fourth.
        Assert.Equal(["size", "url", "instrumentation_library"], listener.Last!.Attributes.Select(pair => pair.Key.Value));
        Assert.Throws<ArgumentException>(() => tracer.Create("_hidden"));
        // Names may not begin with an underscore, and 101 characters are too many.
        Assert.Throws<ArgumentException>(() => tracer.Create(new string('a', 101)));
    }

    [Fact]
    public void Errors_tell_as_much_as_the_reader_wants()
    {
        var error = new Failure(Reason.Late, new Failure(Reason.Lost, null));

        // The code joins the prefix, module 3 and reason 7; the hierarchical form appends the
        // inner reason 5. The identifier goes through the names in the same order, from the outer
        // error to the inner.
        Assert.Equal(("O3-7", "O3-7-5"), (error.GetErrorCode(false), error.GetHierarchicalErrorCode()));
        Assert.Equal("OmbrelNet_Failure_Late_Lost", error.GetHierarchicalIdentifier());
        Assert.Equal(Reason.Lost, error.GetBaseError().Reason);
        Assert.DoesNotContain("Nested error:", error.ToString(LogLevel.Info, null));
        Assert.Contains("Nested error:", error.ToString(LogLevel.Debug, null));
    }

    [Fact]
    public void Debug_events_arrive_in_order_and_before_the_end()
    {
        var slow = new List<int>();
        var atOnce = new List<int>();
        var mediator = new DebugEventMediator();
        DebugEventDelegate listener = e => atOnce.Add(((Number)e).Value);
        mediator.Event += e =>
        {
            slow.Add(((Number)e).Value);
            // An exception from a listener must not stop delivery: the later numbers still have to
            // reach slow.
            throw new InvalidOperationException("swallowed");
        };
        mediator.Event += listener.MakeSynchronous();

        mediator.Post(new Number(1));
        mediator.Post(new Number(2));
        // Can be checked straight after Post because a synchronous listener runs within that call.
        Assert.Equal([1, 2], atOnce);
        // This second call must give a delegate equal to the first, or the removal would find
        // nothing and 3 would turn up in atOnce.
        mediator.Event -= listener.MakeSynchronous();
        mediator.Post(new Number(3));
        // Dispose delivers what is still queued before it returns, so slow is read only after it.
        mediator.Dispose();

        Assert.Equal([1, 2, 3], slow);
        Assert.Equal([1, 2], atOnce);
        Assert.Throws<ObjectDisposedException>(() => mediator.Post(new Number(4)));
    }

    private enum Reason : ushort
    {
        Lost = 5,
        Late = 7,
    }

    private sealed record Number(int Value) : DebugEvent(default(DateTimeOffset));

    private sealed class Failure : Error<Reason>
    {
        public Failure(Reason reason, IError? inner)
        {
            Reason = reason;
            InnerError = inner;
        }

        public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

        public override ushort ModuleErrorCode => 3;

        public override IError? InnerError { get; }
    }

    private sealed class Listener : ISpanListener
    {
        public List<string> Events { get; } = [];

        public ISpanReader? Last { get; private set; }

        public void Start(ISpanReader span) => Events.Add("start");

        public void Stop(ISpanReader span)
        {
            Events.Add("stop");
            Last = span;
        }

        public void Dispose()
        {
        }
    }
}
