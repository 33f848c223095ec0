#pragma once
#include <cstddef>
#include <string>
#include <string_view>

// The names of the settings that the whole game shares; some are there for the server alone.
inline constexpr std::string_view GlobalVariablesKeys[] = {
    "coin_point_time",
    "coin_point_day_levy",
    "coin_point_frequency",
    "stone_point_gain_munite",
    "adv_stone_protected",
    "adv_stone_quick_price",
    "adv_stone_gain",
    "role_recover_time",
    "souls_ready_time1",
    "souls_ready_time2",
    "souls_battling",
    "souls_role_level_limit",
    "genexp_training_n",
    "roleexp_society_n",
    "coin_point_n",
    "coin_point_activity_add",
    "coin_point_weather_add",
    "roleexp_loop_task_n",
    "genexp_loop_task_n",
    "money_loop_task_n",
    "create_guild_need_level",
    "create_guild_need_gold",
    "worship_list_count_max",
    "graduate_school_unit_level_count_max",
    "graduate_school_unit_upgrade_need_level",
    "guild_notice_words_max",
    "face_type_count_max",
    "chat_send_queue_count_max",
    "chat_item_list_count_first",
    "chat_item_list_count_max",
    "broadcast_move_speed",
    "training_hall_top_level",
    "first_generral_id_1",
    "first_generral_id_2",
    "first_generral_id_3",
    "friend_count_limit",
    "Strengthen_the_open_grade",
    "Training_field_open_grade",
    "Open_daily_rating",
    "Ming_help_open_the_grade",
    "athletic_role_level_limit",
    "Cornucopia_opened_rating",
    "Grade_four_images_open_array",
    "Ascending_Order_generals_turned_rating",
    "Task_turned_rating",
    "Legion_turned_rating",
    "Melting_open_grade",
    "World_boss_turned_rating",
    "MainTownbox_open_level",
    "MainTownbox_key_price",
    "First_successive_login_awards_item",
    "ExquisiteTower_open_grade",
    "ExquisiteTower_layer",
    "ExquisiteTower_battle_level",
    "Grade_four_battle_num_limit",
};

// The name of a setting. One that is written out has to be among the shared ones, else the code doesn't
// compile: misspelt, it would read as a setting without a value.
class SettingName {
  public:
    constexpr SettingName() = default;  // of none
    template <size_t size>
    consteval SettingName(const char (&name)[size]) : name_(name) {
        for (std::string_view key : GlobalVariablesKeys) {
            if (key == name_) return;
        }
        throw "an unknown setting";
    }
    // Put together while the game runs, or of one feature's own.
    SettingName(const std::string& name) : name_(name) {}

    bool isNone() const { return name_.empty(); }
    std::string text() const { return std::string(name_); }

  private:
    std::string_view name_;
};
