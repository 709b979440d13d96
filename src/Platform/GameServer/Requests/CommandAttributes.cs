using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Binds a record class to the id under which it travels. A class may have several.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public abstract class SfcBaseAttribute(string id) : InterestingAttribute
{
    public string Id { get; } = id;
}

/// <summary>The command that a request class sends.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class SfcRequestAttribute : SfcBaseAttribute
{
    public SfcRequestAttribute(string id)
        : base(id)
    {
    }

    public SfcRequestAttribute(string id, int nbRetries)
        : base(id) => NbRetries = nbRetries;

    /// <summary>How often this command is sent again, in place of the configured number.</summary>
    public int? NbRetries { get; }
}

/// <summary>The message under which a pushed event arrives.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public class SfcServerEventAttribute(string id) : SfcBaseAttribute(id);

/// <summary>The command that a reply class answers: the id of its request.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class SfcResponseAttribute(string id) : SfcServerEventAttribute(id);
