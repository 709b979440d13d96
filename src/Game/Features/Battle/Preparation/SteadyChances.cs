namespace Kelvar;

/// <summary>
/// Keeps what a team screen tells of the chances from changing by mere luck. Whoever has just exchanged a dragon would take that one for the reason, and
/// wonder why a stronger team does worse.
/// </summary>
internal sealed class SteadyChances
{
    /// <summary>Two trials of equally good teams seldom differ by more.</summary>
    private const double Luck = 0.07;

    private readonly List<double> _told = [];

    /// <returns>What has been told of a team that did as well, if there was one.</returns>
    public double Tell(double victories)
    {
        var alike = _told.Where(told => Math.Abs(told - victories) < Luck).ToList();
        if (alike.Count > 0)
        {
            return alike.MinBy(told => Math.Abs(told - victories));
        }

        _told.Add(victories);
        return victories;
    }

    /// <summary>The next enemies are others.</summary>
    public void Forget() => _told.Clear();
}
