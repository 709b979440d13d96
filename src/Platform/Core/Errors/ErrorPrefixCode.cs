namespace OmbrelNet.Framework;

/// <summary>Tells whose errors these are: by a letter in short codes, by a name in identifiers.</summary>
public static class ErrorPrefixCode
{
    public static readonly (char Code, string Name) OmbrelNet = ('O', "OmbrelNet");

    public static readonly (char Code, string Name) Game = ('G', "Game");
}
