using System.Diagnostics;
using System.Text.Json;

namespace Kelvar.Game.Tests.Together;

/// <summary>
/// Somebody with a game in a process of its own, since a process holds one at a time. He plays in the world of a first player, whose
/// game runs on while he does what he is told.
/// </summary>
public sealed class SecondPlayer : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    private readonly Process _process = Process.Start(new ProcessStartInfo(
        "dotnet", [typeof(SecondPlayer).Assembly.Location, "-noLogo", "-noColor", "-explicit", "only", "-class", typeof(SecondGameTests).FullName!])
    {
        RedirectStandardInput = true,
        RedirectStandardOutput = true,
    })!;

    private Tourist? _first;

    /// <summary>Begins to play, as a newcomer to the first player's world.</summary>
    internal void Join(Tourist first)
    {
        _first = first;
        WaitFor(SendAsync(new Order(Invitation: first.Game.Invite())));
        Do(game => game.Arrive());
    }

    /// <summary>Leaves that world for good.</summary>
    internal void Leave()
    {
        if (_first != null)
        {
            WaitFor(SendAsync(new Order()));
            _first = null;
        }
    }

    internal void Do(Action<Tourist> deed) => WaitFor(Begin(deed));

    internal T Ask<T>(Func<Tourist, T> question) => JsonSerializer.Deserialize<T>(WaitFor(SendAsync(new Order(Errand.Of(question)))))!;

    /// <summary>Sets him to something while the first player does something else.</summary>
    internal Task<string> Begin(Action<Tourist> deed) => SendAsync(new Order(Errand.Of(deed)));

    internal string WaitFor(Task<string> answer)
    {
        _first!.WaitFor(answer);
        return answer.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        if (!_process.WaitForExit(Patience))
        {
            _process.Kill();
        }

        _process.Dispose();
    }

    private async Task<string> SendAsync(Order order)
    {
        await _process.StandardInput.WriteLineAsync(JsonSerializer.Serialize(order)).ConfigureAwait(false);
        await _process.StandardInput.FlushAsync().ConfigureAwait(false);
        var said = new List<string>();
        while (await _process.StandardOutput.ReadLineAsync().WaitAsync(Patience).ConfigureAwait(false) is { } line)
        {
            said.Add(line);
            if (line.StartsWith(Reply.Mark, StringComparison.Ordinal))
            {
                var reply = JsonSerializer.Deserialize<Reply>(line[Reply.Mark.Length..])!;
                return reply.Mishap == null ? reply.Answer : throw new InvalidOperationException($"The second player: {reply.Mishap}");
            }
        }

        throw new InvalidOperationException($"The second player's program has ended: {string.Join('\n', said)}");
    }
}
