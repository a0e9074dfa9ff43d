/*
 * Sets the bounds for the length of texts that players write, as compile-time constants. The
 * compiler copies their values into the code that uses them, so after a change each assembly that
 * refers to them must be built again.
 */
namespace Velmora.Protocol;

/// <summary>How long texts that players write may be. Forms refuse what the server would.</summary>
public static class Constance
{
    public const int MIN_LENGTH_USERNAME = 6;
    public const int MAX_LENGTH_USERNAME = 20;
    public const int MIN_LENGTH_PASSWORD = 6;
    public const int MAX_LENGTH_PASSWORD = 20;
    public const int MIN_LENGTH_EMAIL = 10;
    public const int MAX_LENGTH_EMAIL = 50;
    public const int MIN_LENGTH_DISPLAY_NAME = 3;
    public const int MAX_LENGTH_DISPLAY_NAME = 15;
    public const int MIN_LENGTH_CHAT = 2;
    public const int MAX_LENGTH_CHAT = 64;
    public const int MIN_LENGTH_FEEDBACK = 10;
    public const int MAX_LENGTH_FEEDBACK = 512;
    public const int MIN_LENGTH_REFERRAL_CODE = 6;
    public const int MAX_LENGTH_REFERRAL_CODE = 8;
    public const int MIN_LENGTH_GIFT_CODE = 10;
    public const int MAX_LENGTH_GIFT_CODE = 30;
    /// <summary>
    /// This text and the next have only an upper bound here.
    /// </summary>
    public const int MAX_LENGTH_MESSAGE_CONFIRM_GIFT = 256;
    public const int MAX_LENGTH_REPORT = 200;
}
