namespace Kelvar.Data;

/// <summary>The people of the story. The generals command the enemy.</summary>
public enum Character
{
    Maren = 0,
    Oskar = 1,
    Tuli = 2,
    Bram = 3,
    Yrsa = 4,
    Pip = 5,
    Ottoline = 6,
    Hale = 7,
    Sefa = 8,
    Corvin = 9,
    Nettle = 10,
    Isolde = 11,
    General1 = 12,
    General2 = 13,
    General3 = 14,
    General4 = 15,
    General5 = 16,
    None = 17,
}
