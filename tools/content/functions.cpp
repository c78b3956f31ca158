/*
 * Keeps one fixed table from the name of a family to the names that belong to it, and hands out a
 * constant reference to it. A caller picks a family by its key and then looks for a whole name in
 * the text found there. The table is plain text: nothing here ties a name to a function or checks
 * that one exists, so names must be kept in step with the code by hand. Nothing changes after the
 * first call, so callers may share the result freely.
 */
#include "tools/content/functions.h"

namespace content {

// The code registers its functions under these names; content can only name what is here.
const std::map<std::string_view, std::string_view>& functionNames() {
  // Neighbouring literals are joined into one text, so each line must end with a blank: without
  // it, the first two lines would yield "ztSkillAttack1ztSkillAttack2". The text therefore ends
  // with a blank too, and splitting at each blank gives an empty last piece. Look for whole names,
  // not for parts of the text: "hp" also stands inside "mhp", and "Decision" inside
  // "PatrolDecision". The first name of a family has no blank before it, so a search for a name
  // between two blanks would miss it. Upper and lower case count. Each family needs one entry,
  // since a map keeps a single value for a key.
  static const std::map<std::string_view, std::string_view> names = {
      {"attack function",
       "onChuidiAttack onShuangdaoAttack onJianyuAttack onGouAttack ztNormalAttack ztSkillAttack1 "
       "ztSkillAttack2 ztSkillAttack3 klNormalAttack klSkillAttack1 klSkillAttack2 klSkillAttack3 "
       "xnzNormalAttack xnzSkillAttack1 xnzSkillAttack2 xnzSkillAttack3 fcqNormalAttack fcqSkillAttack1 "
       "fcqSkillAttack2 fcqSkillAttack3 fcqSkillAttack4 qydSkillAttack1 qydSkillAttack2 qydSkillAttack3 "
       "qydSkillAttack4 qydSkillAttack5 abuNormalAttack abuSkillAttack1 abuSkillAttack2 abuSkillAttack3 "
       "abuSkillAttack4 abuSkillAttack5 spearBossQiangSkill1 spearBossQiangSkill2 spearBossQiangSkill3 "
       "spearBossAddSpear spearBossToBlade spearBossDaoSkill1 spearBossDaoSkill2 spearBossDaoSkill3 "
       "spearBossToSpear "
       "onDart3Attack onDart5Attack onTuboArrowInAir onTuboArrowAttack onTuboDash onTuboLuanWu "
       "onTuboThrowKnife onFlyWheelAttack onThrowDaggerAttack onDrapSkullAttack "
       "onLightningCutSkillAttack onLightningBallSkillAttack onLightningBallSkillAttackOld "
       "onIceConeAttack onIcePillarAttack onFireBurnAttack onLightningStrike onFireBlastAttack "
       "onIronEggBlastAttack onPlayerStandJianAttack onPlayerAirJianAttack onShuangDaoLastAttack onCallEnemy "
       "onEleAttack onRangeSkillAttack onThornAttack onXixueAttack "
       "onFanshangAttack onHudunAttack onJituiAttack onXunjieAttack onHunluanAttack onKongjuAttack "
       "onKuangbaoAttack onShanxianAttack onLaquAttack onTamerStrapAttack onTamerDashAttack "
       "onTamerFlyBeatAttack onBanditChopAttack onBanditJumpChopAttack onBossScorpionClipAttack "
       "onBossScorpionStabAttack onBossTuboChopAttack onBossWolfZhuajiAttack onBossWolfBiteAttack "
       "onBossWolfRushAttack onMonkBeatAttack onMonkPokeAttack onMonkFireAttack onScorpionClipAttack "
       "onScorpionStabAttack onScorpionDashAttack onWormBiteAttack onWormRotateAttack "
       "onTujueSoldierHammerPokeAttack onTujueSoldierHammerBeatAttack onTujueSoldierHammerRotateAttack "
       "onBossKillerNvChopAttack onBossKillerNvStickAttack onBossKillerNvDashAttack "
       "onBossKillerNvFastChopAttack onBossKillerNvJumpStickAttack onBossKillerNvBlast "
       "onBossYaojiSwordAttack onBossYaojiRotateAttack onBossYaojiBlast onBossGuoshiWheelBeatAttack "
       "onBossGuoshiRolBeatAttack onBossGuoshiFlyBeatAttack onMaskAssassinLightAttack "
       "onMaskAssassinDownAttack onBossBrotherChopAttack onBossBrotherHeavyChopAttack "
       "onBossBrotherThreeChop1Attack onBossBrotherThreeChop2Attack onBossBrotherThreeChop3Attack "
       "onBossBrotherJumpChopAttack onBossBrotherCallThornAttack onBossDevilChopAttack "
       "onBossDevilThreeChop1Attack onBossDevilThreeChop2Attack onBossDevilThreeChop3Attack "
       "onBossDevilDashAttack onBossDevilStepAttack onAttack41001 onAttack41002 onAttack41003 "
       "onAttack41004 onAttack41005 onAttack41006 onAttack41007 onAttack41008 onAttack41009 "
       "onAttack42001 onAttack42002 onAttack42003 onAttack42004 onAttack42005 onAttack42006 "
       "onAttack42007 onAttack43001 onAttack43002 onAttack43003 onAttack43004 onAttack43005 "
       "onAttack43006 onAttack43007 onAttack43008 onAttack43009 onMonkAttack1 onMonkSkill1 onMonkSkill2 "
       "onMonkSkill3 onSpiritAttack1 onSpiritAttack2 onSpiritAttack3 onGMAttack1 onGMAttack2 onGMAttack3 "
       "onDartAttack onArrowAttack onDiziCiAttack onDiziCiDashAttack onGongAttack onArrowFallAttack "
       "onArrowTurnAttack onArrowReturnAttack "
       "onSGArrowAttack onKillerDaoRotateKnifeAttack onKillerJumpChopAttack onDart3DownAttack "
       "onKillerNvChopAttack onKillerNvJumpChopAttack onPipaAttack onPipaBuffAttack onHuoFuAttack "
       "onYaoLingBuff onZombiePawAttack onZombieBiteAttack onZombieDashAttack onTiaoshiAttack "
       "onTiaoshiPuAttack onPangshiAttack onDipiAttack onDipiPaoshaAttack onXiaoAttack onXiaoTiaoAttack "
       "onBossFeiCiAttack onBossDuCiAttack onWolfBiteAttack onWolfSwoopAttack onFeiFeiBoxingAttack "
       "onDropStoneAttack onShadaoAttack onShadaoTiaoAttack onMazeiAttack anshaNormalAttack "
       "anshaSkillAttack dundaoAttack dundaoSkill tfFeijiaAttack tfFeijiaSkill dsBubingAttack "
       "dsBubingSkill dsChangAttack dsChangSkill onChangmaoAttack dsChangSkill2 dsWushiAttack "
       "dsWushiSkill onLuoluoAttack onLuoluoSkill xiadanAttack onjiGuanRenBoxingAttack onToushicheAttack "
       "onToushicheSkill onModaoshouAttack onModaoshouSkill onJunubingAttack onJunubingSkill "
       "onQimaAttack onQimaSkill1 onQimaSkill2 onYingAttack onXSSAttack onXSSSkill1 onXSSSkill2 "
       "oneDartAttack applyPosArrow junuOnceAttack stopChongfeng qimaAttack dsBubingInit dsBubingHurt "},
      {"equipment skill",
       "qianhuanAttack xixiAttack nxAttack zhengqiAttack zhijiAttack zhipiAttack huanseAttack "
       "xishaAttack longdanAttack zzyyAttack xinhuoAttack huashangAttack touxiAttack bszhanyiAttack "
       "yanyuAttack xxfAttack meihuoAttack huowuAttack duoxinAttack xx6Attack xx7Attack xx8Attack "
       "xx11Attack zjjaddAttack zzjSkillAttack shengnuAttack guanggunAttack mieAttack ldssAttack "
       "snsqAttack fshangAttack bingshangAttack shouhuAttack xiaoshiAttack dpoAttack shixueAttack "
       "youlingAttack xx12Attack jianguAttack wanranAttack guhunAttack qinglingAttack fanshangAttack "
       "xuanjieAttack yinuAttack xx2Attack xx3Attack xx4Attack xx5Attack xx10Attack hyAttack jsAttack "
       "farjsAttack xhongAttack wzhiAttack shunAttack huquAttack bsyizhanAttack gongshengAttack "
       "lingbanAttack chichanAttack lingtiAttack cengjiAttack guiyiAttack lengxiangAttack "
       "shanghangAttack zuiwugAttack mozongAttack huiyangAttack duoqingAttack fuchouAttack bsaddAttack "
       "miemoAttack shemingAttack ningxiAttack qulingAttack nulongAttack zhimingAttack msiAttack "
       "mzouAttack qddAttack jianrenAttack juranAttack ningxinAttack biyuAdd zhuziAdd jinzanAdd "
       "lijianAttack jianlingAttack dingshenAttack poAttack wunaoAttack gubenAttack fanyinAttack "
       "jianjtAttack qiangjtAttack daojtAttack xx10Attack2 yulingAttack dashiAttack dashi2Attack "
       "dashi3Attack jiyangAttack kaitaiAttack jingxinAttack hanyueAttack bingsiAttack rumengAttack "
       "jiaomeiAttack shuaAttack jiuxiaoAttack tyingAttack lfAttack qguoAttack qchengAttack yuqueAttack "
       "huanlingAttack xzsAttack jixingAttack xx1Attack shenghuaAttack xlAttack chanyiAttack cyAttack "
       "nuhunAttack yingnuAttack shouxiAttack yuanhuaAttack genDunAttack chantuiAttack konglingAttack "
       "chadaoAttack guhuaAttack zfaddAttack ranlingAttack sanhuaAttack fiveAttack zhongqiAttack "
       "baihuaAttack mzgAttack lingyuAttack yujianpeiAttack lingjianAttck ljianAttack "},
      {"effect",
       "onDestroy onDieBlast onLandDust onDoorDestory onJumpUpDust onJumpLandDust onRunDust onStopDust "
       "onBigBoxLight onSmallBoxLight onOpennedBoxEffect onOpenningBoxEffect onChampionLight "
       "onCommonLight onVictoryLight onDecorationLine onDecorationStar onJianHitEffect1 onJianHitEffect2 "
       "onJianHitEffect3 onJianHitEffect4 onJianHitEffect5 onPlayerStandJianAttack1 "
       "onPlayerStandJianAttack2 onPlayerStandJianAttack3 onPlayerStandJianAttack4 "
       "onPlayerStandJianAttack5 onPlayerAirJianAttack1 onPlayerAirJianAttack2 onPlayerAirJianAttack3 "
       "onPlayerAirJianAttack4 onPlayerAirJianAttack5 onHurtBloodMark onHurtJianqiFront onHurtJianqiUp "
       "onHurtLight onHurtBloodSplash XRUnderAttack "},
      {"status function", "onFrozen onBurn onElectric "},
      {"buff effect",
       "FSEffect ZhimangEffct KJEffect Jiying BDEffect StoneEffect Jiansu DizzyEffect Dingshen HLEffect "
       "QiangzhenEffect DingsiEffect FuhunEffect XinhuoEffect Qianxing FrozenEffect TakeEffect "},
      {"buff period",
       "onHPEffect onMPEffect onBothEffect onKongju onXinhuo onLFAttack onQingguo onQingcheng onBaoxiang "
       "onChongneng onBurning "},
      {"decision",
       "Decision PatrolDecision HoldDecision GhostDecision StealDecision DefendDecision ConvoyDecision "
       "InputDecision "},
      {"buff field",
       "cnums maxNums mhp mhpp hp hpp hpgap at atp dt dtp gd gdp gdper bjp bjv ms msp as asp js jsp sa sap "
       "xh "
       "xhp xmp xmpp sk skp fs fsp ycv ycp xinh h2mp ycjsp jzjsp maxmp maxmpp mp mpp expp goldp ht2hp jsde "
       "mpaddp xjp jsRate jsRateValue cl1 cl2 cl3 hl xy sm dj zl jg sh noturn mb kj xr ds fy jt spa onehurt "
       "dhurt totalTime "},
  };
  // The map is built on the first call and lives until the program ends. Its views point into
  // literals, which live as long, so callers may keep the reference and any view from it without a
  // copy. Being constant, the map has no operator[]: use find or at, where at throws for an
  // unknown family.
  return names;
}

}  // namespace content
