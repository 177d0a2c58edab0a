// Every result code, for whoever defines CODE(name, number) and then includes this file.
// The numbers and the spelling are those of the server.
// clang-format off

// General
CODE(None, 99) CODE(NotImplemented, -1) CODE(ResultFatalError, 0) CODE(ResultOK, 1) CODE(ResultCallError, 2)
CODE(UnexpectedException, 3) CODE(ConnectionError, 4) CODE(ErrorDownloadingGameData, 5) CODE(UserBanned, 6)
CODE(ProxyError, 7) CODE(BadSign, 10) CODE(BadParameters, 11) CODE(ClientVersionRequireUpdate, 12)
CODE(ServerUnderMaintenance, 13)

// Sessions
CODE(ResultSessionNotFound, 100) CODE(ResultSessionAnotherDevice, 101)

// Buildings
CODE(BuildingsNone, 200) CODE(BuildingsNoResources, 201) CODE(BuildingsInvalidOperation, 202)
CODE(BuildingsInvalidDefinition, 203) CODE(BuildingsMainBuildingMissing, 204)
CODE(BuildingsInvalidMainBuildingLevel, 205) CODE(BuildingsMaxQuantityReached, 206)
CODE(BuildingsMaxLevelReached, 207) CODE(BuildingsInvalidTemplateId, 211) CODE(BuildingsNoProduction, 212)
CODE(BuildingsInvalidInstanceId, 213) CODE(BuildingsInvalidId, 214) CODE(BuildingUsedId, 215)
CODE(BuildingStateInvalid, 216) CODE(BuildingsWorkerNotAvailable, 217) CODE(BuildingsMaxWorkersUsed, 218)
CODE(BuildingsInvalidTime, 250)

// Items and skills
CODE(ItemsNone, 300) CODE(ItemsNotStackable, 301) CODE(ItemsInvalidOperation, 302) CODE(ItemsNoQuantity, 304)
CODE(ItemsUnknownError, 310) CODE(ItemsInvalidTemplateId, 311) CODE(ItemsInvalidInstanceId, 313)
CODE(ItemsInvalidTime, 350) CODE(ItemsCraftingInsufficientItems, 351) CODE(ItemsSourceItemNotFound, 352)
CODE(ItemsCraftingNotEnoughResources, 353) CODE(ItemsNotUpgradable, 354) CODE(SkillsNone, 355)
CODE(SkillsNotUpgradable, 356) CODE(SkillsSourceItemNotFound, 357) CODE(SkillResourceNoQuantity, 358)

// User loading
CODE(UnableToLoadUser, 400)

// Inventory
CODE(InventoryNone, 500) CODE(InventoryInvalidItem, 501) CODE(InventoryFull, 507)
CODE(InventoryInvalidTemplateId, 511) CODE(InventoryInvalidSlot, 512) CODE(InventoryInvalidInstanceId, 513)
CODE(InventoryInvalidTime, 550)

// Characters
CODE(CharacterNone, 600) CODE(CharacterNoResources, 601) CODE(CharacterNoFragments, 602)
CODE(CharacterInvalidDefinition, 603) CODE(CharacterMaxLevelNeeded, 605) CODE(CharacterMaxRarityReached, 607)
CODE(CharacterUnknownError, 610) CODE(CharacterInvalidTemplateId, 611) CODE(CharacterInvalidInstanceId, 613)
CODE(CharacterInvalidTime, 650)

// Gacha and spins
CODE(GachaNotFound, 700) CODE(GachaConfigurationNotFound, 701) CODE(SpinsConfigurationNotFound, 702)
CODE(SpinNotFound, 703) CODE(SpinNotEnoughResources, 704) CODE(SpinNotActive, 705) CODE(SpinInvalidDate, 706)

// Purchases
CODE(InAppNotFound, 800) CODE(InGameNotFound, 801) CODE(InGameInsufficientResources, 802)

// User
CODE(UsedOrInvalidNick, 900) CODE(UserAlreadyHasNick, 901) CODE(UserUnknownResource, 902)
CODE(UserResourcePremiumNotFound, 903) CODE(UserFillWarehouseInsufficientPremium, 904)
CODE(UserFillAlreadyMax, 905)

// Business intelligence
CODE(ResultBIErrorCreatePlayerError, 1000)

// Quests
CODE(QuestsNotFound, 1100) CODE(QuestsNotComplete, 1101) CODE(QuestsUnableToClaimUnknown, 1102)
CODE(QuestsAlreadyClaimed, 1103)

// Inbox
CODE(InBoxOk, 1200) CODE(InBoxMessageNotFound, 1201) CODE(InBoxMessageHasNoRewards, 1202)

// Sales
CODE(SaleTierNotFound, 1301) CODE(SaleNotFound, 1302) CODE(SaleIndexInvalid, 1303)

// Incremental sales
CODE(IncrementalSaleNotFound, 1401) CODE(IncrementalSaleNotEnoughtResources, 1402)
CODE(IncrementalSalePurchaseLimitReached, 1403)

// Friends
CODE(FriendsInvalidUser, 1500) CODE(FriendsMaxFriendsReached, 1501) CODE(FriendsUserAlreadyFriend, 1502)
CODE(FriendsUserAlreadyPending, 1503) CODE(FriendsUserNotPending, 1504)
CODE(FriendsOtherMaxFriendsReached, 1505) CODE(FriendsNotFriends, 1506)
CODE(FriendsTodayMaxFriendsReached, 1507)

// Combat log
CODE(CombatLogNone, 1600) CODE(CombatLogInvalidRevengeId, 1601) CODE(CombatLogCombatCannotBeAvenged, 1602)
CODE(CombatLogRevengeInvalidOpponent, 1603)

// Clans
CODE(ClanNone, 1700) CODE(ClanCreateInvalidName, 1701) CODE(ClanCreateNameAlreadyUsed, 1702)
CODE(ClanCreateNotEnoughLevel, 1703) CODE(ClanCreateNotEnoughResources, 1704)
CODE(ClanUserAlreadyBelongsToAClan, 1705) CODE(ClanUserMustWaitAfterJoinOrBeExpelled, 1706)
CODE(ClanNotInClan, 1707) CODE(ClanNotEnoughtPermissions, 1708) CODE(ClanDoesNotExists, 1709)
CODE(ClanJoinMemberLimitReached, 1710)

// Chests
CODE(ChestsNone, 1800) CODE(ChestsNotEnoughResources, 1801) CODE(ChestsInvalidTemplateId, 1811)
CODE(ChestsInvalidInstanceId, 1813) CODE(ChestsInvalidState, 1816) CODE(ChestsInvalidTime, 1850)

// Social network links
CODE(SocialNetworkLinkNone, 1900) CODE(SocialNetworkLinkAlreadyExists, 1901)
CODE(SocialNetworkLinkDoesNotExist, 1902)

// Skins
CODE(SkinNone, 2000) CODE(SkinInvalidOperation, 2002) CODE(SkinInvalidTemplateId, 2011)
CODE(SkinInvalidTime, 2050)

// Flash sales
CODE(FlashSalesNone, 2100) CODE(FlashSalesInvalidId, 2101) CODE(FlashSalesInvalidStaticId, 2102)

// Campaigns
CODE(BrisaneInvalidCampaignId, 2201)

// Another game, from 10000
CODE(HalvensLevelNotFound, 10000) CODE(HalvensNotEnoughEnergy, 10001) CODE(HalvensLevelNotStarted, 10002)
CODE(HalvensInvalidCharacterCount, 10003) CODE(HalvensArenaTooManyCharacters, 10100)
CODE(HalvensArenaInvalidCharacter, 10101) CODE(HalvensFatalMainCharacterNotFound, 10102)
CODE(HalvensArenaTooSoonToRefresh, 10103) CODE(HalvensArenaRivalNotFound, 10104)
CODE(HalvensArenaRivalAlreadyDefeated, 10105) CODE(HalvensArenaRivalVengeanceAlreadyDone, 10106)
CODE(HalvensArenaNotEnougTickets, 10107) CODE(HalvensArenaNotPrepared, 10108)
CODE(HalvensMerchantAlreadyBought, 10200) CODE(HalvensMerchantInsufficientResoruces, 10201)
CODE(HalvensMerchantNotFound, 10202) CODE(HalvensDynamicMerchantNotFound, 10203)
CODE(HalvensMerchantItemNotFound, 10204) CODE(HalvensUnableToProcessItemType, 10205)
CODE(HlavensItemTypeProcessorFailed, 10206) CODE(HalvensBossesOk, 10300)
CODE(HalvensBossesInsufficentResources, 10301) CODE(HalvensBossesInvalidBoss, 10302)
CODE(HalvensBossesAlreadyInvoked, 10303) CODE(HalvensExplorerNone, 10400)
CODE(HalvensExplorerAlreadySended, 10401) CODE(HalvensExplorerInsufficentResources, 10402)
CODE(HalvensExplorerInvalidTime, 10403) CODE(HalvensExplorerInvalidWatchVideo, 10404)
CODE(HalvensExplorerMaxLevelReached, 10405) CODE(HalvensExplorerMaxVideosReached, 10406)

// Another game, from 20000
CODE(MossfangRoomNone, 20000) CODE(MossfangRoomInvalidOperation, 20002) CODE(MossfangRoomFull, 20007)
CODE(MossfangRoomInvalidTemplateId, 20011) CODE(MossfangRoomInvalidSlot, 20012)
CODE(MossfangRoomInvalidInstanceId, 20013) CODE(MossfangRoomInvalidLayoutNotPlaced, 20017)
CODE(MossfangRoomInvalidLayoutPlaceUsed, 20018) CODE(MossfangRoomInvalidLayoutUnreachable, 20019)
CODE(MossfangRoomInvalidLayoutNeedsFoundations, 20020) CODE(MossfangRoomInvalidLayoutOrchard, 20021)
CODE(MossfangRoomLevelNotDefined, 20024) CODE(MossfangRoomIsBeingBuilt, 20025)
CODE(MossfangRoomInvalidTime, 20050) CODE(MossfangImprovementNone, 20100)
CODE(MossfangImprovementInvalidTemplateId, 20111) CODE(MossfangImprovementInvalidInstanceId, 20113)
CODE(MossfangImprovementInvalidRoom, 20117) CODE(MossfangImprovementNotInitialized, 20118)
CODE(MossfangImprovementInvalidIndex, 20119) CODE(MossfangImprovementDuplicatedIndex, 20120)
CODE(MossfangImprovementInvalidPosition, 20121) CODE(MossfangImprovementWithoutRoom, 20122)
CODE(MossfangImprovementNotEnoughRoomLevel, 20123) CODE(MossfangImprovementLevelNotDefined, 20124)
CODE(MossfangImprovementNotEnoughResources, 20125) CODE(MossfangImprovementInvalidLayoutPlaceUsed, 20126)
CODE(MossfangImprovementInvalidLayoutPosition, 20127) CODE(MossfangImprovementInvalidTime, 20150)
CODE(MossfangBattleNone, 20200) CODE(MossfangBattleInvalidRival, 20201)
CODE(MossfangBattleAttackingHimself, 20202) CODE(MossfangBattleEmptyBaseCamp, 20203)
CODE(MossfangBattleInvalidWarehouse, 20204) CODE(MossfangBattleTooManyWarehouses, 20205)
CODE(MossfangBattleEnoughResources, 20206) CODE(MossfangBattleNoPlunderingRule, 20207)
CODE(MossfangBattleNonPlunderableResource, 20208) CODE(MossfangBattleInvalidRoom, 20209)
CODE(MossfangBattleInvalidVictoryData, 20210) CODE(MossfangBattleInvalidBattleToken, 20211)
CODE(MossfangBattleInvalidTime, 20250) CODE(MossfangSquadNone, 20300) CODE(MossfangSquadMaxReached, 20306)
CODE(MossfangSquadTooBig, 20307) CODE(MossfangPVENone, 20400) CODE(MossfangPVEChapterOrLevelNotDefined, 20401)
CODE(MossfangPVEWrongProgress, 20402) CODE(MossfangPVEInvalidTime, 20450) CODE(MossfangNotEnoughEnergy, 20501)
CODE(MossfangFreeBuilderAlreadyClaimed, 20502) CODE(MossfangEventNone, 20600)
CODE(MossfangEventNotEnoughResources, 20601) CODE(MossfangEventInvalidToken, 20602)
CODE(MossfangEventDoesNotExist, 20603) CODE(MossfangEventInvalidScore, 20604)
CODE(MossfangEventNotEnoughLevel, 20605) CODE(MossfangEventNotStarted, 20606)
CODE(MossfangEventNotFinished, 20607) CODE(MossfangEventAlreadyFinished, 20608) CODE(MossfangItemNone, 20700)
CODE(MossfangItemMaxLevelReached, 20701) CODE(MossfangItemNoFragments, 20702)
CODE(MossfangItemNoResources, 20703) CODE(MossfangTokenNotFound, 20720)

// Another game, from 30000
CODE(BrightcallCardsNone, 30100) CODE(BrightcallCardsNotEnoughResources, 30101)
CODE(BrightcallCardsNotEnoughFragments, 30102) CODE(BrightcallCardsMaxLevelReached, 30107)
CODE(BrightcallCardsUnknownError, 30110) CODE(BrightcallCardsInvalidTemplateId, 30111)
CODE(BrightcallCardsInvalidInstanceId, 30113) CODE(BrightcallCardsInvalidTime, 30150)
CODE(brightcallMatchmakingInvalidUserId, 30201) CODE(brightcallMatchmakingInvalidBattleId, 30202)
CODE(brightcallMatchmakingInvalidTime, 30250) CODE(brightcallIncrementalFlashSaleNotEnoughResources, 30301)
CODE(brightcallIncrementalFlashSaleNoAvailable, 30302)

// Another game, from 40000
CODE(CindermarchBattleNone, 40000) CODE(CindermarchBattleInvalidTime, 40001)
CODE(CindermarchBattleInvalidEnemy, 40002) CODE(CindermarchBattleEnoughResources, 40003)
CODE(CindermarchBattleInvalidToken, 40004) CODE(CindermarchBattleAttackingHimself, 40005)
CODE(CindermarchBattleEndDataDoesNotMatch, 40006) CODE(CindermarchInvalidChapter, 40007)
CODE(CindermarchInvalidLevel, 40008) CODE(CindermarchNotEnoughLives, 40009)
CODE(CindermarchNotEnoughPotions, 40100) CODE(CindermarchNotEnoughGold, 40101)
CODE(CindermarchMaxLevelReached, 40102)

// Another game, from 41000
CODE(TilequarrelUnknownNode, 41000) CODE(TilequarrelAlreadyCompleted, 41001)
CODE(TilequarrelNotEnoughSouls, 41002) CODE(TilequarrelNotEnoughEnergy, 41003)
CODE(TilequarrelLevelNotStarted, 41004) CODE(TilequarrelRecruitersBadObjective, 41010)
CODE(TilequarrelRecruitersAlreadyCompleted, 41011) CODE(TilequarrelRecruiterObjectiveNotReadyToClaim, 41012)
CODE(TilequarrelRecruiterNotEnoughPremium, 41013) CODE(TilequarrelRecruiterNotFound, 41014)
CODE(TilequarrelRecruiterAlreadyInProgress, 41015) CODE(TilequarrelRecruiterNotInProgress, 41015)
CODE(TilequarrelRecruiterNotEnoughResources, 41016) CODE(TilequarrelLastLootNotFound, 41017)
CODE(TQAlchemistNotFound, 41030) CODE(TQAlchemistAlreadyStarted, 41031) CODE(TQAlchemistTooManyBoosts, 41032)
CODE(TQAlchemistClaimTooSoon, 41033) CODE(TQAlchemistNotElaborating, 41034) CODE(TQAlchemistOk, 41035)
CODE(TQNotEnoughResources, 41036)

// Another game, from 50000
CODE(MirrowenNotEnoughResources, 50001) CODE(MirrowenMaxLevelReached, 50007)
CODE(MirrowenInvalidTemplateId, 50011) CODE(MirrowenInvalidTime, 50050)

// Another game, from 60000
CODE(StormlanceNotEnoughResources, 60001) CODE(StormlanceInvalidTemplateId, 60011)
CODE(StormlanceInvalidState, 60016) CODE(StormlanceInvalidTime, 60050)
