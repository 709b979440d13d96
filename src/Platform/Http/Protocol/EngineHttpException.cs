namespace OmbrelNet.Framework;

/// <summary>Why a web request of the game got no answer. An answer with an error status is none of these.</summary>
public sealed class EngineHttpException(Exception? inner) : Exception(inner?.Message ?? "The transfer was broken off.", inner)
{
    public enum Failure
    {
        ConnectionError,

        /// <summary>What came could not be taken.</summary>
        DataProcessingError,
    }

    public Failure Result { get; } = inner is InvalidDataException ? Failure.DataProcessingError : Failure.ConnectionError;
}
