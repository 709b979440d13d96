namespace Kelvar.Data;

/// <summary>Gives features the loaded databases by their type, as in DragonDatabase.Get().</summary>
public static class DatabaseAccess
{
    extension<TDatabase>(EcsDatabase<TDatabase>) where TDatabase : EcsDatabase<TDatabase>
    {
        /// <summary>The database of the running game. The start-up loads all of them before the first feature asks.</summary>
        public static TDatabase Get() => DatabaseManager.Content.Get<TDatabase>();
    }

    extension<T>(DataReference<T> reference) where T : class, IComponent
    {
        /// <summary>The record in the running game's content.</summary>
        public T? Data => reference.FindIn(DatabaseManager.GetDatabaseByKey(reference.DatabaseId, out var database) ? database : null);
    }
}
