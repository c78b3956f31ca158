// What plays can ask and do in the game, beyond what a player can: see engine/app/play.h.
//
//   expect save.nickName = "沈青舟"     any value of the record
//   expect switch.GLOBALMUSIC = …      a value of the key-value store
//   expect music = sound/bg/JJC        the track that is heard; nothing in silence
//   do record 2 4                      a new player's record, past the tutorial; the newest stage is 2-4
//   do win 2 10                        a stage of the story is won, as after its fight
//   do taught 1003                     only these lessons are over, the others begin anew
//   do give 92000*60#3028              items, currencies and buffs, as a reward has them
//   do level 26                        the player has grown to that
//   do score 12480                     so much for the first stage: it decides the realm
//   do wear 211160510 3                a new weapon of that grade, or clothes, at once in use
//   do wear 211080553 5 31104 341010001   the same with gems and a soul
//   do hone 211070211-2                a piece is strengthened as far as its grade lets it
//   do open app.layer.ShopDlg idx=2    a screen or a place, by name, and what it is opened with
//   do guide 2002                      a lesson on the running scene
//   do home                            closes whatever lies on the hub
//   do background, do foreground       the player goes away and comes back
//   do pay 1001                        goods of the mall for real money
//   do like 10000099                   a player in the first ranking
//   do logout                          the account's platform logs the player out
//   do prologue                        the story begins on the road, not in the town
//   do restart                         the game is closed and started again
//   do service silent                  the web service is told how to behave, see tools/webservice/service.h
//   do patience 0.3                    seconds that an answer may take
//   do network off                     also "wifi", and "on", which is paid for
//   do fault                           an error in a callback
//   do developer                       as "./play developer": nothing is locked, nothing is paid for
#pragma once

namespace game {

void addPlayWords();  // once, at start

}  // namespace game
