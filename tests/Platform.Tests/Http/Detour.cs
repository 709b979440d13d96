using System.Collections.Concurrent;
using System.Net;
using System.Net.Http;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;

namespace Kelvar.Platform.Tests.Http;

/// <summary>
/// A web server in front of the real services. It remembers every request and passes it on, but for the paths on which a test
/// wants something else to happen. Paths are named by their last step.
/// </summary>
internal sealed class Detour : IDisposable
{
    private readonly ConcurrentDictionary<string, RequestDelegate> _scripts = new();
    private readonly ConcurrentQueue<Seen> _seen = new();
    private readonly WebApplication _server;
    private readonly HttpClient _onward = new(new SocketsHttpHandler { UseCookies = false, UseProxy = false });

    /// <param name="target">None where every path has a script.</param>
    public Detour(string? target = null)
    {
        _onward.BaseAddress = target == null ? null : new Uri(target);
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(static options => options.Listen(IPAddress.Loopback, 0));
        _server = builder.Build();
        _server.Run(ServeAsync);
        Task.Run(() => _server.StartAsync()).Wait();
    }

    public string RootUrl => _server.Urls.First() + "/";

    public IReadOnlyCollection<Seen> Requests => _seen;

    public Seen[] RequestsFor(string path) => [.. _seen.Where(request => request.Name == path)];

    public void Script(string path, RequestDelegate script) => _scripts[path] = script;

    public void Restore(string path) => _scripts.TryRemove(path, out _);

    public void Answer(string path, int status, string body = "") => Script(path, context =>
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsync(body);
    });

    /// <summary>Answers as a command that went well.</summary>
    public void AnswerWithData(string command, string data, long nextCall = 0) =>
        Answer(command, 200, $$"""{"uri":"{{command}}","data":{{data}},"nextCallTimeMillis":{{nextCall}}}""");

    public void KeepSilent(string path) => Script(path, static context => Task.Delay(Timeout.InfiniteTimeSpan, TimeProvider.System, context.RequestAborted));

    /// <summary>Changes what the real services answer.</summary>
    public void Rewrite(string path, Action<JsonNode> change) => Script(path, context => PassOnAsync(context, change));

    public void Dispose()
    {
        Task.Run(() => _server.DisposeAsync().AsTask()).Wait();
        _onward.Dispose();
    }

    public async Task PassOnAsync(HttpContext context, Action<JsonNode>? change = null)
    {
        var seen = (Seen)context.Items[typeof(Seen)]!;
        using var request = new HttpRequestMessage(new HttpMethod(seen.Method), seen.Address) { Content = new StringContent(seen.Body) };
        foreach (var (name, value) in seen.Headers.Where(static header => header.Key != "Host"))
        {
            request.Headers.TryAddWithoutValidation(name, value);
        }

        using var answer = await _onward.SendAsync(request);
        var text = await answer.Content.ReadAsStringAsync();
        if (change != null)
        {
            var content = JsonNode.Parse(text)!;
            change(content);
            text = content.ToJsonString();
        }

        context.Response.StatusCode = (int)answer.StatusCode;
        await context.Response.WriteAsync(text);
    }

    private async Task ServeAsync(HttpContext context)
    {
        var request = context.Request;
        var seen = new Seen(
            request.Method,
            request.Path + request.QueryString,
            request.Headers.ToDictionary(static header => header.Key, static header => header.Value.ToString()),
            await new StreamReader(request.Body).ReadToEndAsync());
        context.Items[typeof(Seen)] = seen;
        _seen.Enqueue(seen);
        await (_scripts.TryGetValue(seen.Name, out var script) ? script(context) : PassOnAsync(context));
    }

    public sealed record Seen(string Method, string Address, Dictionary<string, string> Headers, string Body)
    {
        public string Name => Address.Split('?')[0].Split('/')[^1];
    }
}
