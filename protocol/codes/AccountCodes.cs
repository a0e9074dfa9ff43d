namespace Velmora.Protocol;

/// <summary>What linking an account and opening another one lead to.</summary>
public enum ConnectAccountReturnCode : short
{
    Ok = 0,
    UserIdIsNull = 1,
    IdConnectIsNull = 2,
    InvalidEmail = 3,
    InvalidPinCode = 4,
    WrongPinCode = 5,
    ExpiredPinCode = 6,
    CannnotFindAccount = 7,
    SameAccount = 8,
    FacebookLoginFailed = 10,
    UserDoesNotExists = 20,
    AlreadyConnected = 30,

    /// <summary>What was proven opens another account. The answer brings a key to it.</summary>
    ConnectedToOtherUser = 40,
    AccountNotFound = 50,
}

/// <summary>Key 0 of the answer to a PIN that was asked for.</summary>
public enum VerifyEmailErrorCode : short
{
    Ok = 0,

    /// <summary>The address is the player's own already.</summary>
    EmailIsUsed = 3,
    EmailInvalid = 4,
    TooManyLetters = 6,
}

/// <summary>Key 0 of the replies about an account with a user name.</summary>
public enum DorvikAccountErrorCode : short
{
    Ok = 0,
    UserDoesNotExists = 1,
    PinCodeWrong = 2,
    ExpiredPinCode = 3,

    /// <summary>The answer marks what is wrong by the presence of a <see cref="DorvikAccountFault"/>.</summary>
    WrongUserNameOrEmail = 4,

    /// <summary>The address was the player's own already: no PIN is needed.</summary>
    Confirmed = 5,
    TooManyLetters = 6,
}

/// <summary>Keys whose presence in an answer tells what is wrong with the account that a player wants.</summary>
public static class DorvikAccountFault
{
    public const byte UserNameIsTaken = 1;
    public const byte EmailIsUsed = 2;
    public const byte UserNameInvalid = 3;
}

public enum ChangePasswordErrorCode : short
{
    Ok = 0,
    PasswordWrong = 1,
    UserIsNull = 2,
}

public enum ForgotPasswordErrorCode : short
{
    Ok = 0,
    UserDoesNotExists = 1,
    PinCodeWrong = 2,
    EmailUnvalid = 3,
    TooManyLetters = 6,
}
