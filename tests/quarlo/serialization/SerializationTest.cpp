/*
 * Saves a small city with its houses to JSON and reads it back, whole, damaged and with records
 * nobody knows. The Serializer walks a table of named roots, and the Deserializer either fills
 * live objects or asks a factory for new ones by the class name in "__id". Both test classes read
 * their members through a SavedRecord, which leaves a member alone when the value doesn't fit. The
 * fixture's city is the source, and the tests restore into a second one, so nothing can pass by
 * being there already.
 */
#include "quarlo/serialization/Deserializer.h"
#include "quarlo/serialization/PackedList.h"
#include "quarlo/serialization/Serializer.h"

#include "quarlo/FrameworkTest.h"

#include <limits>

namespace quarlo {
namespace {

using pelk::Json;

struct House : Saved {
    static constexpr const char* kClassName = "test.House";

    std::string_view className() const override { return kClassName; }
    Json serialize() const override { return {{"name", name}, {"fun", fun}}; }
    void deserialize(const SavedRecord& record) override {
        record.read("name", name);
        record.read("fun", fun);
        // Kept so that a test can see which object the record was nested in.
        parent = record.parent();
    }

    std::string name;
    // Not 0, so that a member that was never read can be told from one that was read as 0.
    double fun = 7;
    Saved* parent = nullptr;
};

struct City : Saved {
    static constexpr const char* kClassName = "test.City";

    std::string_view className() const override { return kClassName; }
    Json serialize() const override {
        return {{"mayor", mayor},
                {"houses", saved(houses)},
                {"visits", visits},
                {"map", {{"best", saved(best)}}}};
    }
    void deserialize(const SavedRecord& record) override {
        record.read("mayor", mayor);
        record.read("houses", houses);
        record.read("visits", visits);
        // A record restores into a shared pointer, but best is a plain member. So the house is
        // made apart and its name copied over, and best stays as it is if no house could be made.
        std::shared_ptr<House> restored;
        if (record.at("map").read("best", restored)) best.name = restored->name;
    }

    std::string mayor;
    std::vector<std::shared_ptr<House>> houses;
    std::map<std::string, int> visits;
    House best;
};

class SerializationTest : public FrameworkTest {
protected:
    SerializationTest() {
        city.mayor = "Ann";
        city.visits = {{"bob", 2}};
        city.best.name = "best";
        for (const char* name : {"one", "two"}) {
            city.houses.push_back(std::make_shared<House>());
            city.houses.back()->name = name;
        }
    }
    // Goes through the serializer each time, so changes a test makes to the city beforehand are in
    // the result.
    Json save() {
        Serializer serializer;
        serializer.setSerializationTable({{"city", &city}});
        return serializer.serialize();
    }
    City city;
};

TEST_F(SerializationTest, ACityComesBackFromItsText) {
    city.houses[1]->fun = std::numeric_limits<double>::quiet_NaN();
    // Encoded to text and parsed again, so that whatever text can't carry, such as a value that is
    // not a number, shows up here.
    const Json document = *pelk::parseJson(Serializer::encode(save()));
    EXPECT_EQ(document["city"]["houses"][0]["__id"], "class test.House");

    City live;
    Deserializer deserializer;
    // The table holds a bare pointer, so the live city is declared first and outlives the
    // deserializer.
    deserializer.setFillTable({&live});
    // City could be created as well, which is what makes the check for the live object below mean
    // something.
    deserializer.setCreationTable({Deserializer::makes<House>(), Deserializer::makes<City>()});
    const auto roots = deserializer.deserialize(document);

    EXPECT_EQ(roots.at("city").get(), &live) << "a live object comes before a new one";
    EXPECT_EQ(live.mayor, "Ann");
    EXPECT_EQ(live.visits, city.visits);
    EXPECT_EQ(live.best.name, "best");
    ASSERT_EQ(live.houses.size(), 2u);
    EXPECT_EQ(live.houses[0]->name, "one");
    EXPECT_EQ(live.houses[0]->parent, &live);
    EXPECT_EQ(live.houses[1]->fun, 0) << "not a number is written as 0";
}

TEST_F(SerializationTest, APackedListIsWrittenLikeAnyOther) {
    // Values on which two writers could easily differ: 2^53 + 1, which a double would round down
    // by one, the smallest positive double, and a whole number that is stored as a double.
    Json odd = {{"big", 9007199254740993}, {"low", -7},       {"thin", 0.1}, {"half", 0.5}, {"whole", 3.0},
                {"tiny", 5e-324},          {"none", nullptr}, {"is", true}};
    odd["wrong"] = std::numeric_limits<double>::infinity();
    // The last byte is not valid UTF-8, so both ways of writing have to treat broken text alike.
    odd["text"] = "caf\u00e9 \xff";
    odd["inside"] = {{"z", 1}, {"a", {1, "two", Json::object(), Json::array()}}};
    // No record, a single one, and three with a nested city in the middle, so that separators are
    // checked as well.
    for (const std::vector<Json>& records : {std::vector<Json>(), {odd}, {odd, saved(city), odd}}) {
        PackedList list(1);
        for (const Json& record : records) list.add(record);
        // The texts are compared and not the values, so key order and number format have to match
        // too.
        EXPECT_EQ(Serializer::encode({{"list", list.take()}}), Serializer::encode({{"list", records}}));
    }
}

TEST_F(SerializationTest, AFactorySeesTheRecordAndUnknownRecordsAreLeftOut) {
    Json document = save();
    // Has an id that the creation table below doesn't know, so it is logged and doesn't become a
    // house.
    document["city"]["houses"].push_back({{"__id", "class test.Castle"}});
    // A root that is a bare number and no record has to be passed over.
    document["timestamp"] = 12;

    City live;
    std::string seen;
    Deserializer deserializer;
    deserializer.setFillTable({&live});
    deserializer.setCreationTable({{House::kClassName, [&](const Json& record) {
                                        seen += record["__id"].get<std::string>() +
                                                record["name"].get<std::string>();
                                        return std::make_shared<House>();
                                    }}});
    // Naming a root that the document doesn't have must do no harm.
    deserializer.setInitOrder({"city", "missing"});
    deserializer.deserialize(document);
    // The factory is asked once per house, in the order one, two, best. The castle never gets to
    // it, and the city is filled and not created.
    EXPECT_EQ(seen, "class test.Houseoneclass test.Housetwoclass test.Housebest");
    EXPECT_EQ(live.houses.size(), 2u);
    EXPECT_TRUE(logged("There is no class with the id class test.Castle registered."));
}

TEST_F(SerializationTest, ARecordThatFailsIsLeftOutAlone) {
    City live;
    Deserializer deserializer;
    deserializer.setFillTable({&live});
    deserializer.setCreationTable({{House::kClassName, [&](const Json& record) {
                                        // Only the house "one" fails. The exception costs that
                                        // record alone, and its neighbour "two" moves up to the
                                        // front of the list.
                                        if (record["name"] == "one")
                                            throw std::runtime_error("It burned down");
                                        return std::make_shared<House>();
                                    }}});
    deserializer.deserialize(save());
    EXPECT_EQ(live.mayor, "Ann");
    ASSERT_EQ(live.houses.size(), 1u);
    EXPECT_EQ(live.houses[0]->name, "two");
    EXPECT_TRUE(logged("It burned down"));
}

TEST_F(SerializationTest, DamagedMembersKeepTheirDefaults) {
    House house;
    // Both values have the wrong type, so neither read changes its member.
    house.deserialize(SavedRecord(*pelk::parseJson(R"({"name": 5, "fun": "lots"})")));
    EXPECT_EQ(house.name, "");
    EXPECT_EQ(house.fun, 7);
}

TEST_F(SerializationTest, TagsAreStrippedAtEveryDepth) {
    Json document = save();
    Deserializer::stripDeserialization(document);
    EXPECT_EQ(document.dump().find("__id"), std::string::npos);
    // The data below the removed tags has to survive, here two levels under the root.
    EXPECT_EQ(document["city"]["map"]["best"]["name"], "best");
}

}  // namespace
}  // namespace quarlo
