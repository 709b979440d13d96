using System.Text.Json;

namespace Kelvar.Game.Tests.Together;

/// <summary>The process of the second player. It plays on until the next order comes in.</summary>
public sealed class SecondGameTests
{
    [Fact(Explicit = true)]
    public async Task Does_what_a_first_game_orders()
    {
        Tourist? tourist = null;
        while (true)
        {
            var reading = Task.Run(Console.ReadLine);
            if (tourist is { IsAway: false })
            {
                tourist.WaitFor(reading);
            }

            if (await reading is not { } line)
            {
                return;
            }

            Console.WriteLine(Reply.Mark + JsonSerializer.Serialize(Obey(JsonSerializer.Deserialize<Order>(line)!, ref tourist)));
        }
    }

    private static Reply Obey(Order order, ref Tourist? tourist)
    {
        try
        {
            if (order.Errand != null)
            {
                return new(order.Errand.Run(tourist!), null);
            }

            tourist?.Dispose();
            tourist = order.Invitation == null ? null : new Tourist(order.Invitation);
            return new("null", null);
        }
        catch (Exception error)
        {
            return new("null", $"{error}\n{(tourist is { IsAway: false } ? tourist.DescribeMishap("second-player") : "")}");
        }
    }
}

/// <summary>An errand to run, or an invitation to begin anew with; neither to leave for good.</summary>
internal sealed record Order(Errand? Errand = null, Invitation? Invitation = null);

/// <param name="Answer">JSON.</param>
/// <param name="Mishap">Why the order could not be carried out.</param>
internal sealed record Reply(string Answer, string? Mishap)
{
    /// <summary>Tells a reply from what a test program says by itself.</summary>
    public const string Mark = "Reply: ";
}
