using Kelvar.Engine;

namespace Kelvar;

/// <summary>One of several things that are to be known of a gem.</summary>
/// <param name="Mark">What lies on the gem; none for what the gem itself does.</param>
/// <param name="Moves">For how many more moves it lasts; none when nobody counts them.</param>
public sealed record BoardSign(Sprite? Gem, Sprite? Mark, string Text, int? Moves);
