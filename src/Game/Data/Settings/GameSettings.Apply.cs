using System.Collections;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Brings the options to the window and to drawing.</summary>
public sealed partial class GameSettings
{
    /// <summary>The look of the menu's background. Without an entry of its own, a theme is empty.</summary>
    public BackgroundImage GetCurrentTheme
    {
        get
        {
            var images = GameQualityData.Instance.backgroundImages;
            return Enum.IsDefined(BackgroundDesign) ? images.Find(image => image.type == BackgroundDesign) : images.FirstOrDefault();
        }
    }

    /// <summary>Tells this device from others in a request for support, without the id that logs the player in.</summary>
    public static string DeviceIdForSupport => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(App.DeviceId)))[..8];

    /// <summary>A link that opens a mail to the makers and names the player and the device.</summary>
    public static string MailToString
    {
        get
        {
            var settings = Instance;
            var subject = $"{settings.EmailSubject} [{PlayerBackend.OwnId}] v{ApplicationSettings.Instance.appVersion} {DeviceIdForSupport}";
            return $"mailto:{settings.EmailAddres.Trim()}?subject={Escape(subject)}&body={Escape(settings.EmailBody)}";
        }
    }

    /// <summary>Applies every display option, one after the other.</summary>
    public IEnumerator ApplyAll(Component executor)
    {
        ApplyFPS();
        yield return executor.StartRoutine(ApplyShaderDetail(executor));
        yield return executor.StartRoutine(ApplyTextureDetail(executor));
        yield return executor.StartRoutine(ApplyModelDetail(executor));
        yield return executor.StartRoutine(ApplyEffectDetail(executor));
    }

    public void ApplyFPS() => World.Current.Module<DisplayModule>().FrameRate = (int)FPS;

    public IEnumerator ApplyTextureDetail(Component executor)
    {
        if (!Enum.IsDefined(TextureDetail))
            yield break;

        executor.World.Module<DisplayModule>().TextureHalvings = QualityType.High - TextureDetail;
        yield return null;
    }

    /// <summary>Does nothing: every frame is drawn by the present option anyway.</summary>
    public IEnumerator ApplyShaderDetail(Component executor)
    {
        yield break;
    }

    /// <summary>Does nothing: characters read the option when they appear.</summary>
    public IEnumerator ApplyModelDetail(Component executor)
    {
        yield break;
    }

    /// <summary>Does nothing: effects read the option when they start.</summary>
    public IEnumerator ApplyEffectDetail(Component executor)
    {
        yield break;
    }

    private static string Escape(string text) => WebUtility.UrlEncode(text).Replace("+", "%20");
}
