namespace Zodireru.Navigation;

/// <summary>What a view lets come over it.</summary>
public enum Visitors
{
    /// <summary>Nothing until it is over, such as while cards are dealt.</summary>
    Nobody,

    /// <summary>Only what the player has asked for.</summary>
    Invited,

    /// <summary>Also links, notices and what else comes by itself.</summary>
    Anybody,
}
