using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Engagement;

/// <summary>A message of the notice centre.</summary>
public static class Notice
{
    /// <summary>What a notice says and until when.</summary>
    public sealed class Config
    {
        public int ID { get; set; }
        public int PublishStatus { get; set; }
        public DateTime? EndTime { get; set; }

        /// <summary>All else the notice was given; kept as it is.</summary>
        [JsonExtensionData] public Dictionary<string, JsonElement> Rest { get; set; } = [];
    }

    /// <summary>Whether the player has read or deleted a notice.</summary>
    public sealed class Status
    {
        public enum State
        {
            Unknown = -1,
            Unread = 0,
            Read = 1,
            Deleted = 2,
        }

        public State CurrentState { get; set; }
        public DateTime CreatedTime { get; set; }
        public Config? ConfigData { get; private set; }
        public bool IsTest => ConfigData?.PublishStatus == 3;

        public bool HasExpired() => ConfigData?.EndTime is { } end && GameSaveManager.TimeNow() >= end;

        public string GetConfigJson() => ConfigData is null ? "null" : JsonSerializer.Serialize(ConfigData);

        public void SetConfigJson(string text)
        {
            if (text is "" or "null")
            {
                ConfigData = null;
                return;
            }
            try
            {
                ConfigData = JsonSerializer.Deserialize<Config>(text);
            }
            catch (JsonException exception)
            {
                World.Current.Log.Error("A notice can't be read", exception);
            }
        }

        public void MarkAsDeleted()
        {
            CurrentState = State.Deleted;
            ConfigData = null;
        }
    }
}
