namespace OmbrelNet.Framework;

/// <summary>Numbers the requests of all sessions of this run, so that no two share an id.</summary>
public interface ISequenceCounter
{
    long GetNextId();
}
