#include <algorithm>
#include <deque>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutValues.h"

namespace engine {

namespace {

constexpr char sharedFile[] = "ui/styles.json";
constexpr int mostCopies = 1000;
constexpr int mostLabelCopies = 8;
constexpr int mostWidgets = 20000;
constexpr int deepestNesting = 60;
constexpr int longestStyleChain = 20;

using Options = std::map<std::string, Given, std::less<>>;

Given take(Options& options, std::string_view key) {
    auto found = options.find(key);
    if (found == options.end()) return {};
    Given given = found->second;
    options.erase(found);
    return given;
}

const WidgetKind* kindNamed(std::string_view name) {
    static constexpr WidgetKind kinds[] = {
        WidgetKind::panel, WidgetKind::button, WidgetKind::image, WidgetKind::label, WidgetKind::digits,
        WidgetKind::bar,   WidgetKind::scroll, WidgetKind::page,  WidgetKind::edit,  WidgetKind::check};
    for (size_t i = 0; i < std::size(kinds); ++i)
        if (widgetKindNames[i] == name) return &kinds[i];
    return nullptr;
}

// A widget with its styles laid over each other.
struct Flat {
    WidgetKind kind = WidgetKind::panel;
    Options options;
    std::vector<Given> children;  // lists, the innermost style's first
};

class Parser {
  public:
    using Read = std::optional<std::string> (*)(std::string_view name);
    explicit Parser(Read read) : read_(read) {}

    LayoutPiece parse(std::string_view name) {
        if (files::exists(sharedFile)) {
            shared_ = open(sharedFile);
            colors_ = files_.back().colors = &shared_->root["colors"];
        }
        const LayoutFile* file = open(std::string(name));
        // A file is a widget like any other, only that it isn't written as a list.
        const LayoutScope* around = scope({.file = file});
        Options root{{"is", {&file->root, around}}};
        LayoutPiece piece = widget(flatten(std::move(root), around), 0);
        if (!piece.sized) throw LayoutFault{file->name + ":1: a layout needs a \"size\""};
        return piece;
    }

  private:
    // Files and scopes live as long as the parser, since options point to them.
    const LayoutFile* open(const std::string& name) {
        for (auto& file : files_)
            if (file.name == name) return &file;
        auto text = read_(name);
        if (!text) throw LayoutFault{name + ": no such layout"};
        LayoutFile file{name, parseJson(*text, name), colors_};
        if (!file.root) throw LayoutFault{name + ": not loaded"};
        if (file.root.kind() != Value::Kind::table) throw LayoutFault{name + ":1: expected { }"};
        return &files_.emplace_back(std::move(file));
    }

    const LayoutScope* scope(LayoutScope scope) { return &scopes_.emplace_back(std::move(scope)); }

    // ---- Styles

    // What a widget or a style builds on: a kind, a style of the same file, a shared one, a layout file, or
    // the body of a file itself.
    struct Base {
        const WidgetKind* kind = nullptr;
        Given body;
    };

    Base base(const Given& is) {
        if (!is.value) return {kindNamed("panel"), {}};
        if (is.value->kind() == Value::Kind::table) return {nullptr, is};
        std::string name = read::text(is);
        if (auto* kind = kindNamed(name)) return {kind, {}};
        if (name.ends_with(".json")) {
            const LayoutFile* file = open(name);
            return {nullptr, {&file->root, scope({.file = file})}};
        }
        for (const LayoutFile* file : {is.scope->file, shared_}) {
            if (!file || !file->root["styles"][name]) continue;
            Given body{&file->root["styles"][name], scope({.file = file})};
            if (body.value->kind() != Value::Kind::table) fail(body, "expected a style in { }");
            return {nullptr, body};
        }
        std::string kinds;
        for (auto kind : widgetKindNames) kinds += " " + std::string(kind);
        fail(is, "unknown style " + quoted(name) + "; the kinds are" + kinds);
    }

    static Given next(const Given& body) {
        const Value& is = (*body.value)["is"];
        return is ? Given{&is, body.scope} : Given{};
    }

    // The option that a bare text means: the kind's own, else the style's first parameter.
    std::string mainOptionOf(Given is, const Given& text) {
        std::string parameter;
        for (int i = 0; i < longestStyleChain; ++i) {
            Base base = this->base(is);
            if (base.kind && !mainOption(*base.kind).empty()) return std::string(mainOption(*base.kind));
            if (base.kind) break;
            auto& parameters = (*base.body.value)["with"];
            if (parameter.empty() && parameters.size() > 0) parameter = parameters[0].key();
            is = next(base.body);
        }
        if (parameter.empty()) fail(text, "this style has no place for a text");
        return parameter;
    }

    Flat flatten(Options options, const LayoutScope* around) {
        Flat flat;
        for (int depth = 0;; ++depth) {
            if (Given children = take(options, "widgets"); children.value)
                flat.children.insert(flat.children.begin(), children);
            Given is = take(options, "is");
            Base base = this->base(is);
            if (base.kind) {
                flat.kind = *base.kind;
                flat.options = std::move(options);
                return flat;
            }
            if (depth == longestStyleChain) fail(is, "the style builds on itself");

            LayoutScope inner{.file = base.body.scope->file, .numbers = around->numbers};
            for (auto& standard : (*base.body.value)["with"]) {
                Given given = take(options, standard.key());
                inner.parameters[standard.key()] = given.value ? given : Given{&standard, base.body.scope};
            }
            const LayoutScope* within = scope(std::move(inner));
            Options merged;
            for (auto& option : *base.body.value)
                if (option.key() != "with" && option.key() != "styles" && option.key() != "colors")
                    add(merged, option.key(), {&option, within});
            for (auto& [key, given] : options) merged.insert_or_assign(key, given);
            options = std::move(merged);
        }
    }

    static void add(Options& options, const std::string& key, const Given& given) {
        if (!options.emplace(key, given).second) fail(given, quoted(key) + " stands there twice");
    }

    // ---- Widgets

    // ["name", "style", x, y, "text", {options}, [children]]; what follows the style may be left out.
    Options written(const Given& list) {
        if (list.value->kind() != Value::Kind::list || list.value->size() < 2)
            fail(list, "expected a widget: [\"name\", \"style\", x, y, …]");
        static const std::string places[] = {"name", "is", "x", "y"};
        Options options;
        size_t place = 0;
        for (auto& value : *list.value) {
            Given given{&value, list.scope};
            if (place < 2 || (place < 4 && read::isLength(value))) {
                options[places[place++]] = given;
                continue;
            }
            place = 4;
            if (value.kind() == Value::Kind::table)
                for (auto& option : value) add(options, option.key(), {&option, list.scope});
            else
                add(options, value.kind() == Value::Kind::list ? "widgets" : "", given);
        }
        if (Given text = take(options, ""); text.value) add(options, mainOptionOf(options["is"], text), text);
        return options;
    }

    // One widget, or a family of them.
    void addWidgets(const Given& list, std::vector<LayoutPiece>& pieces, int depth) {
        Options options = written(list);
        Given count = take(options, "count"), each = take(options, "each"), first = take(options, "first"),
              step = take(options, "step"), columns = take(options, "columns");
        if (!count.value && !each.value) {
            if (first.value || step.value || columns.value) fail(list, "a family needs a \"count\"");
            addOne(flatten(std::move(options), list.scope), pieces, depth);
            return;
        }
        if (each.value && (each.value->kind() != Value::Kind::table || each.value->size() == 0))
            fail(each, "expected { } with a list of values for each option");
        int copies = count.value ? read::whole(count) : static_cast<int>((*each.value)[0].size());
        if (copies < 0 || copies > mostCopies) fail(list, "a family of " + std::to_string(copies));
        int inLine = columns.value ? std::max(read::whole(columns), 1) : 0;
        Vec2 distance = step.value ? pair(step) : Vec2{};
        for (int i = 0; i < copies; ++i) {
            LayoutScope numbered = *list.scope;
            numbered.numbers.push_back((first.value ? read::whole(first) : 1) + i);
            const LayoutScope* own = scope(std::move(numbered));
            Options member = options;
            for (auto& [key, given] : member) given.scope = own;
            if (each.value)
                for (auto& values : *each.value) {
                    if (values.size() != static_cast<size_t>(copies))
                        fail({&values, own}, "expected " + std::to_string(copies) + " values");
                    member.insert_or_assign(values.key(), Given{&values[static_cast<size_t>(i)], own});
                }
            size_t before = pieces.size();
            addOne(flatten(std::move(member), own), pieces, depth);
            for (size_t piece = before; piece < pieces.size(); ++piece) {
                pieces[piece].x.units += distance.x * static_cast<float>(inLine ? i % inLine : i);
                pieces[piece].y.units += distance.y * static_cast<float>(inLine ? i / inLine : i);
            }
        }
    }

    static Vec2 pair(const Given& given) {
        static constexpr LayoutOption option{"", 0, LayoutOption::Type::pair, nullptr};
        auto numbers = read::argument(given, option).numbers;
        return {numbers[0], numbers[1]};
    }

    // A label may have copies that other code expects beside it or as its children. They never show.
    void addOne(Flat flat, std::vector<LayoutPiece>& pieces, int depth) {
        Given copies = flat.kind == WidgetKind::label ? take(flat.options, "copies") : Given{};
        LayoutPiece piece = widget(std::move(flat), depth);
        if (copies.value) {
            LayoutPiece copy = piece;
            copy.children.clear();
            copy.settings.push_back({[](Widget& w, const LayoutArgument&) { w.setEnabled(false); }, {}});
            if (read::real(copies).value->kind() == Value::Kind::number) {
                copy.x = copy.y = {};
                int count = read::whole(copies);
                if (count > mostLabelCopies) fail(copies, "too many copies");
                for (int i = 1; i <= count; ++i) {
                    copy.name = "Label_" + std::to_string(i);
                    piece.children.push_back(copy);
                }
            } else {
                if (read::real(copies).value->size() > mostLabelCopies) fail(copies, "too many copies");
                for (auto& suffix : *read::real(copies).value) {
                    copy.name = piece.name + read::text({&suffix, copies.scope});
                    pieces.push_back(copy);
                }
            }
        }
        pieces.push_back(std::move(piece));
    }

    LayoutPiece widget(Flat flat, int depth) {
        LayoutPiece piece;
        piece.kind = flat.kind;
        Options& options = flat.options;
        if (++count_ > mostWidgets) throw LayoutFault{files_.back().name + ": too many widgets"};

        if (Given given = take(options, "name"); given.value) piece.name = read::name(given);
        if (Given given = take(options, "x"); given.value) piece.x = read::length(given);
        if (Given given = take(options, "y"); given.value) piece.y = read::length(given);
        if (Given given = take(options, "z"); given.value) piece.z = read::whole(given);
        if (Given given = take(options, "tag"); given.value) piece.tag = read::tag(given);
        if (Given given = take(options, "size"); given.value) readSize(given, piece);
        if (mainOption(piece.kind) == "text" || piece.kind == WidgetKind::edit)
            if (Given given = take(options, "text"); given.value) piece.text = read::text(given);

        piece.textStyle = standardTextStyle(piece.kind);
        for (auto& option : layoutOptions()) {
            if (!option.fits(piece.kind)) continue;
            Given given = take(options, option.name);
            if (!given.value) continue;
            LayoutArgument argument = read::argument(given, option);
            if (option.style)
                option.style(piece.textStyle, argument);
            else
                piece.settings.push_back({option.apply, std::move(argument)});
        }
        if (!options.empty()) {
            auto& [key, given] = *options.begin();
            fail(given, quoted(key) + " means nothing to the kind " +
                            std::string(widgetKindNames[static_cast<size_t>(piece.kind)]));
        }
        addChildren(flat.children, piece, depth);
        return piece;
    }

    void addChildren(const std::vector<Given>& lists, LayoutPiece& piece, int depth) {
        for (const Given& list : lists) {
            if (list.value->kind() != Value::Kind::list) fail(list, "expected a list of widgets");
            if (depth == deepestNesting) fail(list, "nested too deep");
            for (auto& child : *list.value) addWidgets({&child, list.scope}, piece.children, depth + 1);
        }
    }

    static void readSize(const Given& given, LayoutPiece& piece) {
        Given real = read::real(given);
        if (real.value->size() != 2) fail(given, "expected [width, height]");
        piece.width = read::length({&(*real.value)[0], real.scope});
        piece.height = read::length({&(*real.value)[1], real.scope});
        piece.sized = true;
    }

    static TextStyle standardTextStyle(WidgetKind kind) {
        if (kind == WidgetKind::button || kind == WidgetKind::check) return make<Button>()->textStyle();
        if (kind == WidgetKind::edit) return make<EditBox>()->textStyle();
        return {};
    }

    Read read_;
    std::deque<LayoutFile> files_;
    std::deque<LayoutScope> scopes_;
    const LayoutFile* shared_ = nullptr;
    const Value* colors_ = nullptr;
    int count_ = 0;
};

}  // namespace

std::unique_ptr<LayoutPiece> parseLayout(std::string_view file) {
    try {
        return std::make_unique<LayoutPiece>(Parser(files::read).parse(file));
    } catch (const LayoutFault& fault) {
        std::string user = fault.text.starts_with(file) ? "" : " (for " + std::string(file) + ")";
        LOG_ERROR("%s%s", fault.text.c_str(), user.c_str());
    }
    // A bad update costs the player none of the screens that the game came with.
    try {
        return std::make_unique<LayoutPiece>(Parser(files::readOriginal).parse(file));
    } catch (const LayoutFault&) {
        return nullptr;
    }
}

}  // namespace engine
