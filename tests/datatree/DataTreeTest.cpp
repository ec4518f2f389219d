#include <gtest/gtest.h>
#include "datatree/XSONObject.h"
#include "datatree/PrintAsync.h"
TEST(A, B) {
  XSONObject db(R"({"playerInfo":{"gem":5,"name":"A \"q\"","king":{"slots":[1,2,3]}},"buildings":{"b1":{"type":"Palace","lv":3}}})");
  Value gem = db["playerInfo"]["gem"].GetNumber();
  EXPECT_EQ(gem, 5);
  EXPECT_TRUE(db["playerInfo"]["gem"] > 4);
  EXPECT_TRUE(db["playerInfo"]["gem"] == 5);
  if (db["playerInfo"]["nix"]["nox"]) FAIL();
  for (auto [id, building] : db["buildings"]) {
    EXPECT_EQ(id, "b1");
    EXPECT_TRUE(building["type"] == "Palace");
    building["lv"].IncNumber(1);
    building["new"] = true;
  }
  for (auto slot : db["playerInfo"]["king"]["slots"]) slot.IncNumber(1);
  db["playerInfo"]["gem"] = 7;
  db["playerInfo"]["x"] = 2.5;
  db["playerInfo"]["text"] = std::string("a\nb\"");
  db["playerInfo"]["king2"] = db["playerInfo"]["king"];
  db["playerInfo"].SetField("king3", XSONObject(db["playerInfo"]["king"]));
  EXPECT_THROW((db["playerInfo"]["no"]["no"] = 3), DataTreeError);
  EXPECT_THROW(db["playerInfo"]["no"].SetField("a", 3), DataTreeError);
  EXPECT_THROW(db["playerInfo"]["king"]["slots"].at("a"), DataTreeError);
  BSONObject body{{"uuid", "abc"}, {"n", 5}, {"list", BSONObject::arr({1, "2", nullptr, true})}, {"u", db["buildings"]}};
  std::cout << db.Print(true) << body.Print() << "\n";
  BSONObject b2 = body;
  EXPECT_EQ(b2, body);
  XSONObject x = body.ToXSONObject();
  XSONObject y = db["playerInfo"];
  y = body["u"];
  const XSONObject c = y;
  FieldView v = c["b1"];
  EXPECT_EQ(v["lv"], 4);
  for (auto [k, m] : c) std::cout << k << m.Print() << "\n";
  try { db["playerInfo"]["king"]["slots"][2].at("a"); } catch (std::exception& e) { std::cout << e.what() << "\n"; }
  try { db["playerInfo"]["kg"]["slots"][2].IncNumber(3); } catch (std::exception& e) { std::cout << e.what() << "\n"; }
  std::string name = db["playerInfo"]["name"].text();
  auto field = db["playerInfo"]["king"];
  db["playerInfo"].RemoveField("king");
  EXPECT_FALSE(field["slots"]);
  EXPECT_TRUE(db.isWritable("playerInfo"));
}
