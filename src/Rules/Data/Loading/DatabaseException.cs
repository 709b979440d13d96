namespace Kelvar.Data;

/// <summary>A content database cannot be used. The message names it and says why.</summary>
public sealed class DatabaseException(string database, string reason, Exception? cause = null)
    : Exception($"The content database \"{database}\" cannot be used. {reason}", cause);
