namespace OmbrelNet.Framework.Implementation;

/// <summary>The tag before every value. There are no other kinds; fractions cannot travel.</summary>
public enum DataType : byte
{
    Null = 0,
    Bool = 1,
    Byte = 2,
    Short = 3,
    Int = 4,
    Long = 5,
    UtfString = 8,
    Array = 17,
    Object = 18,
}
