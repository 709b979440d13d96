/*
 * Tells apart the ways in which GamerIdModel.ValidateTag turns down a tag; it returns these
 * exceptions and doesn't throw them.
 */
namespace Social.GamerId;

/// <summary>The digits behind a name aren't four digits.</summary>
public abstract class InvalidTagException(string message) : Exception(message);

public sealed class TagInvalidCharsException(string message) : InvalidTagException(message);

public sealed class TagTooSmallException(string message) : InvalidTagException(message);

public sealed class TagTooLongException(string message) : InvalidTagException(message);
