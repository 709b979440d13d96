using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Hands out new elements for chains. Their order is up to whoever builds the chain.</summary>
public interface IHttpConnectionFactory
{
    T MakeDecorator<T>()
        where T : HttpConnectionDecorator, ICloneable;

    T MakeConnection<T>()
        where T : HttpConnection, ICloneable;

    TComponent MakeDecorator<TComponent, TArg>(TArg arg)
        where TComponent : HttpConnectionDecorator, ICloneable<TArg>;

    TComponent MakeConnection<TComponent, TArg>(TArg arg)
        where TComponent : HttpConnection, ICloneable<TArg>;
}

/// <summary>Marks an end of chains that the factory can make.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class HttpConnectionAttribute : InterestingAttribute;

/// <summary>Marks a decorator that the factory can make.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class HttpConnectionDecoratorAttribute : InterestingAttribute;
