namespace OmbrelNet.WebServices;

/// <summary>The content of a command that knows what is wrong with it.</summary>
public interface IValidated
{
    /// <summary>Throws an <see cref="InvalidDataException"/> with the first mistake.</summary>
    void Validate();
}
