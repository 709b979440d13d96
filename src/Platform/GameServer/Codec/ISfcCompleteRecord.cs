namespace OmbrelNet.Framework;

/// <summary>
/// Marks a nested record whose defaults would pass for the truth, such as no dragons or no coins. Unlike other nested records it cannot be
/// read without its required keys, and a key that holds null counts as absent.
/// </summary>
public interface ISfcCompleteRecord;
