namespace Kelvar;

/// <summary>Marks a command whose answer brings goods that the player is shown. Where the answer is lost, he is shown what he has more than before.</summary>
public interface IRewarding;
