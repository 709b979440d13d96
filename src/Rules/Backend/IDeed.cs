namespace Kelvar;

/// <summary>
/// Marks a command that spends or wins something each time it is carried out. The server cannot tell such a command that is sent
/// again from a second wish, so it is only sent again when it is known not to have arrived.
/// </summary>
public interface IDeed;
