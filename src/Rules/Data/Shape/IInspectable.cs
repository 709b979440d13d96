namespace Kelvar.Data;

/// <summary>Marks what pressing and holding a dragon's card can show.</summary>
public interface IInspectable;
