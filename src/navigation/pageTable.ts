/**
 * A button at the right of the title bar. Sizes are in px. A button without a text and an icon is an empty space, which
 * keeps the next button away from the edge.
 */
export interface BarButton {
  /**
   * Each entry of the table gives a button a text or an icon, except for the spacer of
   * `home/scanQRcode/ScanQRcode`, which has neither. The type allows both at once, so the compiler
   * won't object to an entry that sets the two together.
   */
  text?: string
  /**
   * This is a literal type, so any other icon name in the table fails to compile until it is added
   * to this union. Both helpers that add a share button, `withShareButton` and
   * `withWhiteTextAndShareButton`, rely on this value.
   */
  icon?: 'share'
  /**
   * A plain number without a unit, such as the 17 of the text button on the scan page. The share
   * buttons leave it out.
   */
  fontSize?: number
  /**
   * Like the other fields here, this must stay plain data. `getPageOptions` copies table objects
   * through JSON, which would silently drop a field that holds a function or `undefined`.
   */
  bold?: boolean
  /**
   * Gives a spacer its size. In `home/scanQRcode/ScanQRcode`, `{ width: 8 }` is the first entry,
   * and the list runs from right to left. So the 8 px lie at the right edge, and the button "相册"
   * comes to the left of them. Swapping the two entries would put the text at the edge.
   */
  width?: number
  /**
   * Belongs to this button alone. A page's `titleColor` and `backButtonColor` are separate
   * options, so an entry with white text on its bar has to set white here as well, as
   * `withWhiteTextAndShareButton` does.
   */
  color?: string
}

/** What a page sets itself. `defaultPageOptions` in `appConfig.ts` apply to the rest. */
export interface PageOptions {
  /**
   * A page written as a string has this key even if the string is empty, while a page written as
   * `{}` lacks it. Since each open page gets its own copy of the options, changing the title of
   * one doesn't affect the table, and the next page opened with the same path starts with the
   * title from the table again.
   */
  navigationBarTitleText?: string
  /**
   * `custom`: the app shows no title bar above the page. If the page contains a `NavBar` or `ZvNavbar` itself, that bar
   * still shows the title from here.
   */
  navigationStyle?: 'custom'
  /**
   * Setting this changes no other color: the text on the bar and the page below it have their own
   * options. It may be combined with `navigationStyle: 'custom'`, as the tab pages with
   * `LIGHT_TAB_PAGE` do.
   */
  navigationBarBackgroundColor?: string
  /** The background of the page below the title bar. */
  backgroundColor?: string
  /**
   * Isn't derived from the bar's color. An entry that gives the bar a dark color must therefore
   * set this too, which is what `withWhiteTextOnBar` is for.
   */
  titleColor?: string
  /**
   * Separate from `titleColor`, so that a page without a title can color the button alone:
   * `home/scanQRcode/ScanQRcode` has an empty title and sets only this one. It has no use together
   * with `isExitPage`, because such a page has no back button.
   */
  backButtonColor?: string
  /** Whether the title bar has no background, and lies over the content, which begins at the top of the screen. */
  hasTransparentBar?: boolean
  /**
   * Says nothing about what a refresh does. That is up to the handlers which the page's components
   * add with `onPullDownRefresh`. If there are none, `emitPageEvent` has nothing to wait for and
   * resolves at once. No helper below sets this flag, so entries add it by spreading a helper's
   * result into an object.
   */
  enablePullDownRefresh?: boolean
  /** Whether the page shrinks to the room above the keyboard instead of being pushed up by it. */
  shrinksForKeyboard?: boolean
  /** From right to left. */
  buttons?: BarButton[]
  /** Whether the page has no back button, and the phone's back key leaves the app from here. */
  isExitPage?: boolean
  /** Whether this is a tab page: one of the pages in `tabItems` in `appConfig.ts`. */
  isTabBar?: boolean
}

/**
 * Returns options with this title. If `title` is missing, the page has the default title. An empty title leaves the bar
 * empty.
 */
const withTitle = (title?: string): PageOptions => (title === undefined ? {} : { navigationBarTitleText: title })

/**
 * The title goes through `withTitle`, so leaving it out and passing an empty string differ:
 * `withShareButton()` yields only `buttons`, and the page gets the default title, whereas
 * `withShareButton('')` also sets an empty title. The share button is the only one in its list. To
 * combine it with other buttons, an entry must write the whole list itself, because a spread
 * replaces `buttons` instead of merging it.
 */
const withShareButton = (title?: string): PageOptions => ({ ...withTitle(title), buttons: [{ icon: 'share' }] })

/**
 * `options` is spread last, so it wins over the title and the style if it contains the same keys.
 * For example, `withCustomBar('我的', LIGHT_TAB_PAGE)` yields the title, `navigationStyle:
 * 'custom'`, both flags of a tab page and the bar color `#fafafa`. Without arguments, only
 * `navigationStyle` remains, because spreading `undefined` adds nothing.
 */
const withCustomBar = (title?: string, options?: PageOptions): PageOptions => ({
  ...withTitle(title),
  navigationStyle: 'custom',
  ...options,
})

/**
 * Leaves `backgroundColor` unset, so the page below the bar keeps the default background. Use
 * `withBarAndPageColor` if both must match. The title is required here, but it may be empty, as
 * for `profile/activityProfitDetail/ActivityProfitDetail`.
 */
const withBarColor = (title: string, color: string): PageOptions => ({
  ...withTitle(title),
  navigationBarBackgroundColor: color,
})

/** Gives the bar and the page the same color. */
const barAndPageColor = (color: string): PageOptions => ({
  navigationBarBackgroundColor: color,
  backgroundColor: color,
})

/**
 * For pages that keep the app's title bar: `withBarAndPageColor('驾照详情', '#f8f6f2')` yields the
 * title and the same color under two keys. A page that brings its own bar passes `barAndPageColor`
 * to `withCustomBar` instead, because this helper doesn't set `navigationStyle`.
 */
const withBarAndPageColor = (title: string, color: string): PageOptions => ({
  ...withTitle(title),
  ...barAndPageColor(color),
})

/**
 * Adds the two text colors to the result of `withBarColor`. The white covers the title and the
 * back button, but not the entries of `buttons`, which carry their own color. If a page needs a
 * share button as well, use the next helper, because adding `withShareButton` would bring a button
 * without a color.
 */
const withWhiteTextOnBar = (title: string, barColor: string): PageOptions => ({
  ...withBarColor(title, barColor),
  titleColor: '#FFFFFF',
  backButtonColor: '#FFFFFF',
})

/**
 * Builds the share button itself rather than calling `withShareButton`, which takes no color. All
 * three white parts are thus set together: title, back button and share icon. If one of them gets
 * another color, check the other two.
 */
const withWhiteTextAndShareButton = (title: string, barColor: string): PageOptions => ({
  ...withWhiteTextOnBar(title, barColor),
  buttons: [{ icon: 'share', color: '#FFFFFF' }],
})

/**
 * The two flags do different jobs. `isTabBar` steers navigation: `push` and `replace` refuse such
 * a page, `switchTab` accepts no other, and `closePagesBelowTop` spares it. `isExitPage` removes
 * the back button, and also applies to pages that aren't tabs, such as `appLogin/AppLogin` and
 * `profile/logoutCalmTime/LogoutCalmTime`. When you add or remove a tab, keep `tabItems` in step
 * with the entries that use this constant.
 */
const TAB_PAGE: PageOptions = { isExitPage: true, isTabBar: true }
/**
 * Shared by the tab pages `index`, `mine` and `circle`. The fourth tab page,
 * `home/swiperVideoList/SwiperVideoList`, uses `TAB_PAGE` directly and so keeps the default bar
 * color.
 */
const LIGHT_TAB_PAGE: PageOptions = { ...TAB_PAGE, navigationBarBackgroundColor: '#fafafa' }

/**
 * All routes of the app. `home: { 'menu/Menu': … }` is the page `pages/home/menu/Menu`. Some paths are misspelled, but
 * they must not be corrected, because shared links and the server use them.
 *
 * A page whose only option is its title is written as a string. `{}` stands for a page without any options, which has
 * the default title.
 */
const pagesByArea = {
  appLogin: { AppLogin: { ...withCustomBar(), isExitPage: true } },
  appBindWechat: { AppBindWechat: withCustomBar() },
  index: { Index: withCustomBar('Velmora', LIGHT_TAB_PAGE) },
  growth: { Growth: withCustomBar('成长') },
  mine: { mine: withCustomBar('我的', LIGHT_TAB_PAGE) },
  shop: { Shop: '兑换坊' },
  agreement: { agreement: '' },
  presentation: { Presentation: withShareButton('赠送课程') },
  notFound: { NotFound: '系统升级' },
  integrationCenter: { IntegrationCenter: '健康豆' },
  shareProfit: { ShareProfit: '收益记录' },
  recordsHistory: { RecordsHistory: '消费记录' },
  intergralRule: { IntergralRule: '健康豆规则' },
  privacy: { privacy: '' },
  newPrivacy: { NewPrivacy: '' },
  disclaimers: { Disclaimers: '' },
  courseCallResult: { CourseCallResult: '结果详情' },
  circle: { Circle: withCustomBar('', LIGHT_TAB_PAGE) },
  zarvic: {
    'completion/Index': { ...withBarAndPageColor('班级完成情况', '#f8f7f4'), enablePullDownRefresh: true },
    'record/Index': { ...withBarAndPageColor('学习记录', '#faf7f2'), shrinksForKeyboard: true },
    'student/Index': withBarAndPageColor('学员学习记录', '#faf7f2'),
    'class/Index': withCustomBar('班级', barAndPageColor('#fff8ef')),
    'home/Index': withCustomBar('学习', barAndPageColor('#fff8ef')),
    'class/Cadres': '班干部管理',
    'class/Member': '添加成员',
    'class/MemberSelect': '添加成员',
    'my/Index': withCustomBar('我的', barAndPageColor('#fff8ef')),
    'profile/Index': withCustomBar('学员资料', { backgroundColor: '#faf8f5' }),
    'student/Profile': withCustomBar('入学资料', { backgroundColor: '#faf8f5' }),
    'handbook/Index': withBarAndPageColor('教练辅导手册', '#faf8f5'),
    'license/Index': withBarAndPageColor('驾照详情', '#f8f6f2'),
    'points/Index': withCustomBar('学习积分', { backgroundColor: '#faf8f5' }),
    'ranking/Index': withCustomBar('荣誉排行', { backgroundColor: '#faf8f5' }),
    'exam/Exam': withCustomBar('结业考试', barAndPageColor('#fcfbf9')),
    // "roza" is the name of a daily exercise.
    'training/Detail': withBarAndPageColor('roza', '#fffaf5'),
    'training/Legacy': withBarAndPageColor('roza', '#fffaf5'),
    'course/Detail': withBarAndPageColor('课程学习', '#faf7f2'),
    'meeting/Detail': { ...withTitle('腾讯会议直播课程'), backgroundColor: '#faf8f5' },
    'homework/Edit': { ...withTitle('今日作业'), backgroundColor: '#faf8f5' },
    'questionnaire/Detail': withCustomBar('成长问卷', { backgroundColor: '#faf8f5' }),
  },
  home: {
    'videoList/videoList': withCustomBar('视频', { navigationBarBackgroundColor: '#fff' }),
    'swiperVideoList/SwiperVideoList': withCustomBar('视频', TAB_PAGE),
    'releaseEvent/ReleaseEvent': withCustomBar('发布礼入场券'),
    'search/Search': '搜索',
    'publicLecture/PublicLecture': withShareButton('公益讲座'),
    'publicLectureDetail/PublicLectureDetail': withShareButton('课程详情'),
    'smallTarget/SmallTarget': '小目标',
    'addTarget/AddTarget': '健康小目标',
    'wrappedPage/WrappedPage': withShareButton(),
    'parentCoachSalesOrder/ParentCoachSalesOrder': '订单线索',
    'editTarget/EditTarget': '目标详情',
    'weeklyNews/WeeklyNews': withShareButton(),
    'targetRankeDetail/TargetRankeDetail': '小目标排行详情',
    'curriculum/Curriculum': withShareButton('课程'),
    'audioDetail/audioDetail': withShareButton('音频详情'),
    'courseDetail/CourseDetail': withShareButton('课程详情'),
    'becomeVip/becomeVip': withShareButton('成为会员'),
    'replyMessage/replyMessage': { ...withTitle(''), shrinksForKeyboard: true },
    'dayClassList/dayClassList': withShareButton('每天一分钟'),
    'videodDetail/videodDetail': withShareButton('视频详情'),
    'imageAndTextList/imageAndTextList': withShareButton('图文列表'),
    'imageAndTextDetails/ImageAndTextDetails': withShareButton('图文详情'),
    'famousTeacherColumn/famousTeacherColumn': '名师专栏',
    'teachersList/TeachersList': withShareButton('课程'),
    'trainerIntroduction/TrainerIntroduction': '专栏简介',
    'healthPackage/HealthPackage': withShareButton('Zarvic课堂'),
    'healthPackageDetail/HealthPackageDetail': withShareButton('课程详情'),
    'wxLive/WxLive': withShareButton('Meridane在线直播'),
    'childrenPage/ChildrenPage': withShareButton('孩子健康成长营'),
    'childrenDayDetail/ChildrenDayDetail': withShareButton('课程详情'),
    'lectureTrain/LectureTrain': withShareButton('故事评选'),
    'preLive/PreLive': 'Meridane直播',
    'preWxLive/PreWxLive': 'Meridane直播',
    'annualReport/AnnualReport': '年度报告',
    'shareAnnualReport/ShareAnnualReport': '分享',
    'zarvicTraining/ZarvicTraining': 'Zarvic训练营',
    'zarvicTrainingList/ZarvicTrainingList': withShareButton('Zarvic训练营'),
    'zarvicTrainingDetail/ZarvicTrainingDetail': withShareButton('课程详情'),
    'zarvicTrainingAnswer/ZarvicTrainingAnswer': 'Zarvic训练营',
    'zarvicTrainingIntro/ZarvicTrainingIntro': 'Zarvic训练营',
    'receive/Receive': '',
    'newDayActivity/NewDayActivity': withShareButton(''),
    'newDayActivity/OpenGuide': 'Velmora',
    'newDayActivity/AllResult': {},
    'mutualLearningList/MutualLearningList': '互动学习',
    'mutualDetail/MutualDetail': '',
    'thankfulNotice/ThankfulNotice': '感恩须知',
    'collectDetail/CollectDetail': withWhiteTextOnBar('详情', '#000000'),
    'commodityTraceability/CommodityTraceability': '商品溯源',
    'scanQRcode/ScanQRcode': {
      ...withTitle(''),
      hasTransparentBar: true,
      backButtonColor: '#ffffff',
      buttons: [{ width: 8 }, { text: '相册', color: '#FFFFFF', bold: true, fontSize: 17 }],
    },
    'videoListSeach/VideoListSeach': '搜索',
    'mineInfo/MineInfo': '个人信息',
    'videoList/newVideoList': withShareButton('视频列表'),
    // The text is white because the page replaces this bar color as soon as it is created.
    'MonthlyFocusDetail/MonthlyFocusDetail': withWhiteTextAndShareButton('', '#fafafa'),
    'menu/Menu': '更多',
    'targetRecord/TargetRecord': '数据',
    'createPlan/CreatePlan': '创建计划',
    'createPlanList/CreatePlanList': '创建计划',
    'planDetail/PlanDetail': '',
    'myClick/MyClick': '我的打卡',
    'participant/Participant': '参与人员管理',
    'targetListExplain/TargetListExplain': '说明',
    'targetClick/TargetClick': withCustomBar(''),
    'personalPlanDetail/PersonalPlanDetail': '',
    'clockRecord/ClockRecord': '打卡记录',
    'security/Security': '商品溯源',
    'picturePage/PicturePage': '',
  },
  live: {
    replay: '直播回放',
    entry: '进入直播',
    'webview/LiveWebview': withShareButton('直播间'),
    'trade/TradeBridge': '跳转中',
  },
  dietPlan: {
    'releaseFood/ReleaseFood': withCustomBar(),
    'dietHome/DietHome': withShareButton('饮食'),
    'selectFood/SelectFood': '选择食物',
    'foodEstimation/FoodEstimation': '食物重量估算贴士',
    'dietDetail/DietDetail': withShareButton('食物详情'),
  },
  grow: {
    'webView/WebView': withShareButton(''),
    'shopWebView/ShopWebView': withShareButton(''),
    'lanternFestival/LanternFestival': withShareButton(''),
    'lanternFestival/AllPrizeReasult': {},
    'lanternFestival/Answer': {},
    'fansCheck/FansCheck': '粉丝自检',
    'fansCheckTable/FansCheckTable': '',
    'selfCheck/SelfCheck': '我的自检表',
    'fansManage/FansManage': '帮助人数',
    'personFansManage/PersonFansManage': '帮助人数',
    'shareManage/ShareManage': '分享管理',
    'healthCheck/HealthCheck': '健康检测',
    'healthCheck/NewHealthCheck': '身体语言自检',
    'selfCheckDetail/SelfCheckDetail': withShareButton('自检详情'),
    'perfect/perfect': '我来完善',
    'helpFriendCheck/HelpFriendCheck': '帮好友检测',
    'addFriend/AddFriend': '添加好友',
    'contrastDetail/ContrastDetail': withShareButton('对比详情'),
    'inviteFriend/InviteFriend': withShareButton('邀请好友检测'),
    'friendBack/friendBack': '好友检测',
    'shareDetails/ShareDetails': '收益明细',
    'goodHabit/GoodHabit': '',
    'badHabit/BadHabit': '',
    'improveData/ImproveData': '个人信息',
    'newSelfCheckDetail/NewSelfCheckDetail': withWhiteTextAndShareButton('自检结果', '#2CC8E0'),
    'newContrastDetail/NewContrastDetail': withWhiteTextAndShareButton('对比详情', '#2CC8E0'),
    'inviteSelfChecklist/InviteSelfChecklist': '邀请自检表',
    'checkIntro/CheckIntro': '自检',
    'checkSex/CheckSex': 'Velmora自检',
    'medicalHistory/MedicalHistory': '病史',
    'symptomList/SymptomList': '症状',
    'habitList/HabitList': '',
    'releaseCheck/ReleaseCheck': withCustomBar(''),
    'checkList/CheckList': '自检',
    'medicalList/MedicalList': '',
    'checkPicturePage/CheckPicturePage': '下载自检结果',
  },
  profile: {
    'aiShortVideoList/AIShortVideoList': 'AI短视频',
    'aiShortVideo/Detail': withShareButton('AI短视频'),
    'aiShortVideo/SignUp': 'AI短视频报名',
    'aiShortVideo/AccMealOrder': 'AI短视频住宿及餐费',
    'aiShortVideo/AccMealOrderDetail': 'AI短视频住宿及餐费订单',
    'recharge/recharge': '账户余额',
    'inviteLearn/InviteLearn': withShareButton('邀请好友学习'),
    'login/Login': '',
    'chooseArea/ChooseArea': '选择国家或地区',
    'buyLog/BuyLog': '我的订单',
    'myTelephone/myTelephone': '我的账号',
    'collectList/CollectList': '我的收藏',
    'taskManager/TaskManager': '作业管理',
    'mySetting/mySetting': '设置',
    'myInfo/MyInfo': '关于我们',
    'withdrawals/Withdrawals': '提现',
    'zybWithdrawals/ZybWithdrawals': '支付宝提现',
    'peopleCard/peopleCard': '个人名片',
    'achievementSheet/AchievementSheet': '业绩统计',
    'achievementSheet/landingTrainingPerformance': '落地训业绩',
    'achievementSheet/landIngDeductionDetails': '扣减明细',
    'achievementSheet/recommendDeductionDetail': '推荐扣减明细',
    'companyRecommend/CompanyRecommend': '业绩统计',
    'weChatRule/weChatRule': '上传规则',
    'weChatMa/WeChatMa': '微信二维码',
    'totalReward/TotalReward': '累计奖励',
    'withdrawalRecords/WithdrawalRecords': '提现记录',
    'creditRule/CreditRule': '学分规则',
    'studyTime/StudyTime': '学习时长',
    'credit/credit': '学分详情',
    'survey/Survey': '问卷调查',
    'guideForUse/GuideForUse': '使用指南',
    'ticketDetail/TicketDetail': '门票详情',
    'outMoney/OutMoney': '申请退票',
    'resultDetail/ResultDetail': '结果详情',
    'ticketPurchase/TicketPurchase': '复训门票',
    'signUp/SignUp': '报名',
    'guideDetails/guideDetails': '指南详情',
    'about/about': '关于我们',
    'myAddress/myAddress': '我的地址',
    'ticketForm/TicketForm': '申请退票',
    'accMealOrder/AccMealOrder': '住宿费及餐费',
    'accMealOrder/AccMealOrderDetail': '住宿费及餐费',
    'appletAuth/AppletAuth': '登录',
    'reference/Reference': '修改推荐人',
    'mineShare/MineShare': '我的分享',
    'shareContents/ShareContents': '分享详情',
    'landingTraining/LandingTraining': withShareButton('Velmora落地训'),
    'trainingCampList/TrainingCampList': '线下实训营',
    'myTickets/MyTickets': '我的门票',
    'myNewTickets/MyNewTickets': '门票管理',
    'addPeers/AddPeers': '',
    'teacherAssistants/TeacherAssistants': '助教老师',
    'activityShare/ActivityShare': withShareButton(''),
    'offlineCombatClass/OfflineCombatClass': 'Velmora实战班',
    'offlineSignUp/OfflineSignUp': '报名',
    'offlineTicketDetail/OfflineTicketDetail': '门票管理',
    'invitePractical/InvitePractical': '邀请报名',
    'practicalStudent/PracticalStudent': withBarColor('学员名单', '#f9f9f9'),
    'ticketsManage/TicketsManage': '门票管理',
    'offlineSignIn/OfflineSignIn': '',
    'offlineOpen/OfflineOpen': 'Velmora实战班',
    'ticketSignUp/TicketSignUp': '报名',
    'idLogout/IdLogout': '账号注销',
    'logoutRule/LogoutRule': '',
    'logoutReason/LogoutReason': '账号注销',
    'logoutCalmTime/LogoutCalmTime': { ...withTitle('注销帐号'), isExitPage: true },
    'columnPurchase/ColumnPurchase': '专栏简介',
    'teamPosterInvite/TeamPosterInvite': '邀请海报',
    'selectReferrer/SelectReferrer': '团队推荐人',
    'offlineInvite/OfflineInvite': '邀请报名',
    'studentList/StudentList': withBarColor('学员名单', '#22BBEB'),
    'incomeStatistics/IncomeStatistics': withBarColor('收益统计', '#F8F8F8'),
    'profitDetail/ProfitDetail': withBarColor('分佣详情', '#F9F9F9'),
    'activityProfitDetail/ActivityProfitDetail': withBarColor('', '#F9F9F9'),
    'recommendLearn/RecommendLearn': withBarColor('推荐学习', '#F9F9F9'),
    'incomeDetails/IncomeDetails': '收益明细',
    'recommend/Recommend': '推荐',
    'cashRecords/CashRecords': '提现记录',
    'purchaseRecords/PurchaseRecords': '消费记录',
    'vipAndColumnPage/VipAndColumnPage': '',
    'wxLoginPerfectTel/WxLoginPerfectTel': '绑定手机号',
    'postHouse/PostHouse': 'Brevanta驿站',
    'fileManage/FileManage': '档案管理',
    'fileList/FileList': '',
    'volunteerInvite/VolunteerInvite': '志愿者邀请',
    'volunteerInfo/VolunteerInfo': '个人信息',
    'consultantInfo/ConsultantInfo': '',
    'addFile/AddFile': '新建档案',
    'fileDetail/FileDetail': '档案详情',
    'volunteerNumber/VolunteerNumber': '志愿者人数',
    'videoShare/VideoShare': '我的',
    'vlCheck/VlCheck': 'Velmora自检表',
    'physicalCheck/PhysicalCheck': '我的自检表',
    'passwordSetting/PasswordSetting': '忘记密码',
    'businessIntroduction/details': withShareButton(''),
    'businessIntroduction/list': withShareButton('业务简介'),
    'exam/questionBank': '',
    'exam/examination': '',
    'exam/result': '',
    'exam/checkErrors': '查看错题',
    'examRegistration/practicalClass/index': withShareButton('证书获取'),
    'examRegistration/practicalClass/addRegInfo': '信息填写',
    'examRegistration/examGuide/index': '证书考试',
    'examRegistration/voucher/index': '我的抵扣券',
    'examRegistration/practicalClass/orderInfo': '待支付订单',
    'examRegistration/practicalClass/registrationList': '证书获取',
  },
  shoping: {
    'placeOrders/PlaceOrders': '确认订单',
    'shopDetail/components/PictureShow': '商品主图',
    'shopDetail/ShopDetail': withShareButton('商品详情'),
    'address/Address': '添加地址',
    'shopCart/ShopCart': '购物车',
    'order/Order': { ...withTitle('我的订单'), enablePullDownRefresh: true },
    'orderDetail/OrderDetail': '订单详情',
    'callResult/CallResult': '结果详情',
    'withdrawalsResult/WithdrawalsResult': '结果详情',
    'shopSearch/ShopSearch': '搜索',
    'fastPayment/paymentList': '快捷支付',
    'fastPayment/bindBankCard': '快捷支付',
  },
  practicalUser: {
    'registeredHome/RegisteredHome': '线上训练营',
    'zarvic/Zarvic': withCustomBar('学习', barAndPageColor('#FFFDF8')),
    'zarvic/ZarvicReframeTraining': withBarAndPageColor('roza', '#FFFAF5'),
    'addPassenger/AddPassenger': '',
    'learnCouseDetail/LearnCouseDetail': { ...withTitle('课程详情'), shrinksForKeyboard: true },
    'honorRank/HonorRank': '荣誉墙',
    'honorRank/HonorDetail': '',
    'replyMessage/ReplyMessage': '写作业',
    'workList/WorkList': '作业列表',
    'information/Information': '消息通知',
    'zarvicClass/ZarvicClass': withShareButton(''),
    'zarvicClass/NewZarvicClass': withShareButton(''),
    'classSignUp/ClassSignUp': '报名',
    'personalAdminist/PersonalAdminist': '人员管理',
    'setClassCadres/SetClassCadres': '班干部管理',
    'addMember/AddMember': '添加成员',
    'fishNum/FishNum': '收送鱼明细',
    'pointDetails/PointDetails': '学分明细',
    'scoreRule/ScoreRule': '规则说明',
    'ruleExplain/RuleExplain': '规则说明',
    'selectCourse/SelectCourse': '我的分享',
    'myShareManage/MyShareManage': withShareButton('我的分享'),
    'writeShare/WriteShare': '我的分享',
    'topicIntroduction/TopicIntroduction': {},
    'examQuestion/examQuestion': {},
    'assistantHome/AssistantHome': '班干部管理',
    'wallOfFame/WallOfFame': '荣誉墙',
    'wallOfFameDetail/WallOfFameDetail': '详情',
    'prizeDetail/PrizeDetail': '勋章详情',
    'rememberMedal/RememberMedal': '勋章详情',
    'giveFish/GiveFish': '赠送小鱼',
    'signUp/SignUp': '实战训练营',
    'shareManageList/ShareManageList': '分享管理',
    'topicCardList/TopicCardList': '我的分享',
    'activityList/ActivityList': '线上训练营',
    'previousReview/index': withShareButton('往期回顾'),
    'previousReview/courseDetail/index': withShareButton('精彩分享'),
    'previousReview/swiperVideoList/SwiperVideoList': withCustomBar('精彩视频'),
    'classPage/ClassPage': '我的班级',
    'classSort/ClassSort': '班级排名',
    'memberList/MemberList': '添加成员',
    'systemInformDetail/SystemInformDetail': '消息详情',
    'homeworkFullText/HomeworkFullText': { ...withTitle('作业全文'), shrinksForKeyboard: true },
    'practicalSurvey/PracticalSurvey': '问卷调查',
    'admissionNotice/AdmissionNotice': '入学通知书',
  },
  practicalTeacher: {
    'management/Management': '作业管理',
    'classSort/ClassSort': '班级排名',
    'shareManage/ShareManage': '管理',
    'topic/Topic': '分享管理',
    'myShare/MyShare': '分享详情',
    'shareComment/ShareComment': '点评',
    'particulars/Particulars': { ...withTitle('作业管理'), shrinksForKeyboard: true },
    'fishDeliveryDetails/FishDeliveryDetails': '送鱼明细',
    'crainingCampHomework/CrainingCampHomework': { ...withTitle('作业详情'), shrinksForKeyboard: true },
    'crainingCampHomeworkList/CrainingCampHomeworkList': '作业列表',
    'statistics/Statistics': '查看统计',
  },
  team: {
    'teamService/TeamService': withBarColor('团队服务', '#f9f9f9'),
    'teamNoPay/TeamNoPay': withBarColor('团队服务', '#f9f9f9'),
    'teamDetail/TeamDetail': withShareButton('课程详情'),
    'teamPurchase/TeamPurchase': withShareButton(''),
    'teamServiceDetails/TeamServiceDetails': withShareButton(''),
    'callResult/CallResult': '结果详情',
    'plateIntroduce/PlateIntroduce': '团队服务',
    'teamVideoDetail/TeamVideoDetail': '视频详情',
  },
  cycle: {
    // The text is white because the page replaces this bar color as soon as it is created.
    'sectionDetail/SectionDetail': withWhiteTextAndShareButton('', '#fafafa'),
    'trendDetail/TrendDetail': withShareButton(''),
    'personalInfo/PersonalInfo': '',
    'commentDetail/CommentDetail': '回复详情',
    'plateList/PlateList': '选择版块',
    'issueTrends/IssueTrends': withCustomBar(),
    'messageCenter/MessageCenter': '消息中心',
    'interestList/InterestList': '关注列表',
    'rankingList/RankingList': '搜索',
    'fansList/FansList': '粉丝列表',
    'cycleThankfulNotice/CycleThankfulNotice': '感恩须知',
    'certificate/Certificate': '证书',
    'gratitudeList/GratitudeList': '',
    'listFocus/ListFocus': '榜单',
    'medal/Medal': '勋章',
  },
  meet: {
    'recordData/RecordData': '训练数据',
    'recordDataCW/RecordDataCW': '',
    'promotion/PromotionDetail': '宣传详情',
  },
} satisfies Record<string, Record<string, string | PageOptions>>

/**
 * Works only because the table is checked with `satisfies` and not annotated with a type. An
 * annotation as `Record<string, …>` would reduce its keys to `string`, and `PagePath` would then
 * accept any text of the form `pages/…/…`, including misspelled paths.
 */
type Areas = typeof pagesByArea

/** Any path in the table, such as `pages/home/menu/Menu`. With this type, a misspelled path doesn't compile. */
export type PagePath = { [A in keyof Areas]: `pages/${A}/${keyof Areas[A] & string}` }[keyof Areas]

/**
 * Flattens the table once, when the module is loaded, so that a lookup takes the whole path: the
 * area `home` and the name `menu/Menu` become the key `pages/home/menu/Menu`. No two entries can
 * share a key, because area names contain no slash and names are unique within their area. The
 * values are still the table's own strings and objects, so hand them out only through
 * `getPageOptions`. `as const` makes each pair a tuple, which the constructor of `Map` requires.
 */
const pages = new Map<string, string | PageOptions>(
  Object.entries(pagesByArea).flatMap(([area, pagesOfArea]) =>
    Object.entries(pagesOfArea).map(([name, page]) => [`pages/${area}/${name}`, page] as const),
  ),
)

/**
 * Returns a new array on each call, in the order of the table, so a caller may sort or change it
 * without affecting later lookups. The elements have the type `string`, not `PagePath`, because
 * the map's keys do.
 */
export const getPagePaths = () => [...pages.keys()]

/** Development tools outside this repository look for the paths under this name. */
export const pagePaths = getPagePaths

/** The options of the page with this path (without a leading slash), or `undefined` if there is no such page. */
export function getPageOptions(path: string): PageOptions | undefined {
  // The path must match a key exactly, including its case: `pages/mine/mine` is found, but
  // `pages/mine/Mine` isn't. A query must be cut off first, which is why `navigate.ts` passes the
  // `path` of a parsed route.
  const page = pages.get(path)
  // Compares with `undefined` because an empty string is a valid entry: `agreement/agreement` has
  // an empty title. A test like `!page` would treat that page as unknown, and `push` would refuse
  // to open it. Callers use the `undefined` to detect unknown routes, and `addPage` replaces it
  // with an empty object.
  if (page === undefined) return undefined
  // A title needs no copying, because `withTitle` builds a new object on each call: '搜索' becomes
  // `{ navigationBarTitleText: '搜索' }`. This matters because `createPage` keeps the object it gets
  // and makes it reactive, so two open pages must never share one.
  if (typeof page === 'string') return withTitle(page)
  // Returns a copy, because an open page may change its options. Old web views lack `structuredClone`.
  return JSON.parse(JSON.stringify(page)) as PageOptions
}
