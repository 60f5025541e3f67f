namespace Sixfold.Game.Match;

/// <summary>What kind of reaction one participant sends to another.</summary>
public enum ReactionType
{
    None = -1,

    /// <summary>Its id is that of a localised text.</summary>
    Message = 0,

    /// <summary>Its id is that of an emoticon, in digits.</summary>
    Emoticon = 1,
}
