namespace Velmora.Protocol;

/// <summary>Key 0 of the replies about gifts between players.</summary>
public enum GiftingEventErrorCode : short
{
    Ok = 0,
    UserIsNull = 16,
    GiftingEventNotStart = 17,
    UserNotEnoughtGem = 18,
    GiftIdInvalid = 19,
    GiftHasReceived = 20,
    GiftIsMine = 21,
    GiftReceiveLimited = 22,
}
