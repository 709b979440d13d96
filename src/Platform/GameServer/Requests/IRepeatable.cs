namespace OmbrelNet.Framework;

/// <summary>
/// Marks what may be asked for again at any time, because a second time changes nothing that the first hasn't: a question, a note of what
/// the player has seen, a report that the server knows again. Everything else counts as a deed, which spends or wins something each time
/// it is carried out. A deed is only sent again when it is known not to have arrived, and a trembling finger sends it once.
/// </summary>
public interface IRepeatable;
