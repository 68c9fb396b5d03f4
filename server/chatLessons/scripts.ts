/*
 * Builds chat lessons as plain data, with steps that already have the field names of the app's
 * records. `tell` and `ask` each create one step, and `option` creates an answer for `ask`. Linked
 * content comes from `heard`, which looks up lessons by id, or from `card`, which takes its texts
 * from the caller; the step or answer then spreads it into itself. All of this runs once, when the
 * module is loaded, so the lookups happen then and the helpers have to be defined above the list.
 */
import {
  MESSAGE,
  RELEVANCE,
  type InteractOption,
  type InteractStep,
  type Relevance,
} from '../../src/apis/records/chatLessons'
import { pieceOf } from '../database/lessons/content'

/** The chat lessons as their editors wrote them. */

export interface Script {
  id: number
  /**
   * The `id` of an entry in `scriptCategories`, such as 1 for 睡眠.
   */
  category: number
  topic: string
  title: string
  describe: string
  introduce: string
  /** Learners before this world began. */
  learners: number
  /**
   * In the order of the conversation. Links are already resolved here, so a step holds titles and
   * lengths, not just ids.
   */
  steps: InteractStep[]
  /** How many friends a member has to help before it opens. */
  friends?: number
  /** It offers no tip and no business card. */
  plain?: true
}

/**
 * The scripts refer to these ids by number, so changing one means changing `category` there too.
 * No script uses 5.
 */
export const scriptCategories = [
  { id: 1, name: '睡眠' },
  { id: 2, name: '饮食' },
  { id: 3, name: '情绪' },
  { id: 4, name: '习惯' },
  { id: 5, name: '护理' },
]

/**
 * Links to one or more lessons. `heard('audio', 3006, 3011)` gives the audio type, two entries in
 * that order, and `resourceList` as `[3006, 3011]`.
 */
function heard(kind: 'audio' | 'course', ...resourceList: number[]): Relevance {
  // The `!` only satisfies the type checker. An id without a piece would make the destructuring
  // below throw while the module loads, so each id used in a script has to exist for its kind.
  const pieces = resourceList.map((id) => pieceOf(kind, id)!)
  // `relevanceDate` receives the length in seconds, in spite of its name.
  return {
    relevanceType: kind === 'audio' ? RELEVANCE.AUDIO : RELEVANCE.COURSE,
    relevanceList: pieces.map(({ id, title, seconds }) => ({
      resourceId: id,
      relevanceTitle: title,
      relevanceDate: seconds,
    })),
    resourceList,
  }
}
/**
 * Links to a single thing that isn't looked up, so its title has to be given here, and there is no
 * `resourceList`. The meaning of `relevanceLink` depends on the type: for goods it is the path of
 * a picture, for `LINK` the path of a page, which is stored without an origin.
 */
const card = (
  relevanceType: number,
  resourceId: number,
  relevanceTitle: string,
  relevanceLink?: string,
): Relevance => ({
  relevanceType,
  relevanceList: [{ resourceId, relevanceTitle, relevanceLink }],
})
/**
 * `linked` is spread first, so that the step's own fields win over it. Without a link, spreading
 * `undefined` adds nothing. Links that need no details, such as `DIET`, are passed as an object
 * with only a `relevanceType`.
 */
const tell = (interactionContent: string, relevanceContent?: string, linked?: Relevance): InteractStep => ({
  ...linked,
  messageType: MESSAGE.STATEMENT,
  interactionContent,
  relevanceContent,
})
/**
 * The answers keep the order in which they are passed. A question has no link of its own; only its
 * answers can have one.
 */
const ask = (interactionContent: string, ...choiceList: InteractOption[]): InteractStep => ({
  messageType: MESSAGE.QUESTION,
  interactionContent,
  choiceList,
})
/**
 * `choiceContent` is the reply to this answer. A link belongs to one answer alone: in script 801,
 * only the third answer leads to course 2001.
 */
const option = (optionTitle: string, choiceContent: string, linked?: Relevance): InteractOption => ({
  ...linked,
  optionTitle,
  choiceContent,
})

/**
 * Only 804 and 805 set `friends`, to 8 and 2, and only 806 is `plain`. The other scripts leave
 * both out instead of setting 0 or false, as `plain` accepts nothing but `true`.
 */
export const scripts: Script[] = [
  {
    id: 801,
    category: 1,
    topic: 'sleep',
    title: '孩子为什么不肯睡',
    describe: '不是不困，是还没慢下来。三分钟，找到你家的睡前节奏。',
    introduce: '晚上好呀。一到九点，你家是不是也开始“再玩五分钟”？我们用三分钟，看看孩子到底卡在了哪一步。',
    learners: 28_640,
    steps: [
      tell('先说一个让人松口气的事实：多数孩子不肯睡，不是故意作对，而是身体还没从白天里慢下来。'),
      ask(
        '想一想，昨晚睡前半小时，孩子在做什么？',
        option('看动画片或玩手机', '屏幕的光会让大脑以为天还亮着。试试睡前一小时，全家的手机一起去客厅“睡觉”。'),
        option('和大人追跑打闹', '玩得开心是好事，只是心跳快起来以后，要很久才能平静。把疯玩挪到晚饭前吧。'),
        option(
          '洗澡、听故事',
          '已经很棒了！如果还是难入睡，多半是每晚的顺序不太固定，可以听听这一节。',
          heard('course', 2001),
        ),
      ),
      tell(
        '孩子的身体喜欢“猜得到”。每晚同样的三件事、同样的顺序，做上一周，困意就会准时来。',
        '这两段各一分钟，今晚就能用上：',
        heard('audio', 3006, 3011),
      ),
      tell(
        '最后别忘了你自己。大人睡得好，才有耐心陪孩子慢下来。',
        '花几分钟，看看自己的身体最近怎么样：',
        card(RELEVANCE.SELF_CHECK, 1, '健康自检'),
      ),
    ],
  },
  {
    id: 802,
    category: 2,
    topic: 'vegetable',
    title: '挑食这件事，谁说了算',
    describe: '大人决定吃什么，孩子决定吃多少。饭桌可以不打仗。',
    introduce: '“再吃一口”是不是你家饭桌上最常听到的话？今天我们换个办法，让你少说几句，孩子多吃几样。',
    learners: 15_999,
    steps: [
      ask(
        '猜一猜，孩子接受一种新蔬菜，平均要见它几次？',
        option('两三次', '比这多得多，常常要十次以上。所以被拒绝三次就放弃，有点早啦。'),
        option('十次以上', '对！闻一闻、舔一舔都算数。只管端上桌，不必劝。'),
      ),
      tell(
        '分工很简单：吃什么、几点吃、在哪儿吃，大人定；吃不吃、吃多少，孩子定。',
        '一个分格的盘子，能让他一眼看懂这顿饭：',
        card(RELEVANCE.GOODS, 103, '彩虹分格餐盘 蔬果主食一眼分清', '/static/goods/bento-box-309.png'),
      ),
      tell('别只盯着一顿饭，看一整周。记上几天，你多半会发现他吃得比你以为的全。', '从今天的晚饭开始记吧：', {
        relevanceType: RELEVANCE.DIET,
      }),
      tell(
        '还有一招最灵：带他去买菜，让他来挑。自己挑的菜，总要给点面子。',
        '老师们在家常用的小东西，都放在这里了：',
        card(RELEVANCE.LINK, 0, '家庭好物馆', '/mall'),
      ),
    ],
  },
  {
    id: 803,
    category: 3,
    topic: 'emotion',
    title: '孩子发脾气，你是哪种家长',
    describe: '一道小测试，看看你的第一反应，再学一句真正管用的话。',
    introduce:
      '积木倒了，孩子哇地一声哭出来，还把剩下的全推到了地上。别紧张，这里没有标准答案，只是看看我们的第一反应。',
    learners: 9_204,
    steps: [
      ask(
        '你最可能脱口而出的是哪一句？',
        option('“这有什么好哭的”', '我们是想让事情变小，可孩子听到的是“我的难过不算数”。', heard('audio', 3003)),
        option('“别哭了，我帮你搭”', '哭声是停得快，只是他少了一次练习难过的机会。'),
        option('“搭了那么久，真可惜”', '就是这一句。感受被说出来，脾气就消了一半。'),
      ),
      tell(
        '记住三步：蹲下来，说出他的感受，安静地陪一会儿。道理留到他平静以后再讲。',
        '想听得更细，可以从这两节课开始：',
        heard('course', 2021, 2001),
      ),
      tell(
        '知道和做到之间，隔着很多次练习。一个人练容易放弃，有伴就不一样了。',
        '来和其他家长一起练十五天：',
        card(RELEVANCE.STRATEGY, 4, 'Zarvic驾照实战班'),
      ),
    ],
  },
  {
    id: 804,
    category: 4,
    topic: 'phone',
    title: '和孩子约定屏幕时间',
    describe: '关掉电视不再哭闹的办法。帮助好友，就能解锁这一课。',
    introduce: '这一课讲怎样让孩子自己关掉屏幕。把它分享给同样头疼的朋友，帮到他们，就能解锁啦。',
    learners: 4_318,
    friends: 8,
    steps: [
      tell('“看二十分钟”对孩子太抽象，“看两集”才数得清。约定要用他数得清的东西。'),
      ask(
        '时间到了，谁来按下关机键？',
        option('我来', '下次请他来按。自己关掉的，和被人关掉的，心情完全不同。'),
        option('孩子自己', '真好。记得马上告诉他：你说到做到了。'),
      ),
    ],
  },
  {
    id: 805,
    category: 4,
    topic: 'habit',
    title: '把好习惯变小一点',
    describe: '小到不可能失败，才坚持得下去。',
    introduce: '立过的计划总是三天就停？多半不是你不够自律，而是目标太大了。',
    learners: 2_761,
    friends: 2,
    steps: [
      tell('把“每天运动”改成“等水烧开时踮十下脚”。挂在一件每天都会发生的事后面，就不用靠记性。'),
      tell('做完马上打一个勾。连成一串的勾，比任何奖励都让人舍不得断。', '现在就定一个小目标：', {
        relevanceType: RELEVANCE.TARGETS,
      }),
    ],
  },
  {
    id: 806,
    category: 2,
    topic: 'water',
    title: '今天，孩子喝够水了吗',
    describe: '不用量杯，看一眼就知道。',
    introduce: '孩子玩起来就忘了喝水。教你一个不用追着喂的办法。',
    learners: 873,
    plain: true,
    steps: [
      ask(
        '怎么判断孩子水喝得够不够？',
        option('等他说渴', '孩子常常玩到很渴了才开口。看小便更准：淡黄色就够了。'),
        option('看小便的颜色', '没错，淡黄色就够了。把水杯放在他够得着的地方，比提醒十遍都管用。'),
      ),
    ],
  },
]
