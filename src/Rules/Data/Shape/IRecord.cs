namespace Kelvar.Data;

/// <summary>A struct of numbered fields that reads and writes itself in the Thrift binary protocol.</summary>
public interface IRecord
{
    /// <summary>Takes the fields it knows and skips the others; fields absent from the data keep their values.</summary>
    void Read(ref ThriftReader reader);

    /// <summary>Writes the fields that are set, in ascending order of their ids.</summary>
    void Write(ThriftWriter writer);

    /// <summary>Whether the field was read or assigned.</summary>
    bool IsSet(int field);

    /// <summary>Marks every enumeration field as set, here and in all nested records, so that members numbered 0 are written too.</summary>
    void MarkEnumerationsSet();
}
