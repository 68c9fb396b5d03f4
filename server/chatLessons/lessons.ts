/**
 * Chat lessons look like a conversation, in which the user answers by choosing one of several texts. This file contains
 * the lessons of the mock server in a form that is easy to edit. `steps.ts` converts them to what the app receives.
 */

/**
 * What a message links to: lessons that can be played, or another page. The ids are those of the other seed data in
 * `server/database`.
 */
export type Link =
  | { type: 'audio' | 'course'; ids: number[] }
  | { type: 'selfCheck' | 'class'; id: number; title: string }
  | { type: 'goods'; id: number; title: string; picture: string }
  | { type: 'webPage'; title: string; path: string }
  | { type: 'diet' | 'goals' }

export interface Statement {
  text: string
  /** A second message, which introduces the link. */
  linkIntroduction?: string
  link?: Link
}

export interface Question {
  question: string
  /** The user chooses one of these answers. The lesson then shows its `response`. */
  answers: Array<{ text: string; response: string; link?: Link }>
}

export interface ChatLesson {
  id: number
  categoryId: number
  /** What the picture of the lesson shows, such as `sleep`. */
  pictureSubject: string
  title: string
  description: string
  /** The first message, before the first step. */
  introduction: string
  /** How many users had studied the lesson when the mock server was started. */
  learnerCount: number
  steps: Array<Statement | Question>
  /** The lesson is locked until this many friends have opened it through the user's link. */
  requiredFriendCount?: number
  /** If true, the user can neither tip for the lesson (感恩), nor see the contact details of an assistant. */
  hidesTippingAndContact?: true
}

export const lessonCategories = [
  { id: 1, name: '睡眠' },
  { id: 2, name: '饮食' },
  { id: 3, name: '情绪' },
  { id: 4, name: '习惯' },
  { id: 5, name: '护理' }, // This category has no lessons.
]

export const chatLessons: ChatLesson[] = [
  {
    id: 801,
    categoryId: 1,
    pictureSubject: 'sleep',
    title: '孩子为什么不肯睡',
    description: '不是不困，是还没慢下来。三分钟，找到你家的睡前节奏。',
    introduction: '晚上好呀。一到九点，你家是不是也开始“再玩五分钟”？我们用三分钟，看看孩子到底卡在了哪一步。',
    learnerCount: 28_640,
    steps: [
      { text: '先说一个让人松口气的事实：多数孩子不肯睡，不是故意作对，而是身体还没从白天里慢下来。' },
      {
        question: '想一想，昨晚睡前半小时，孩子在做什么？',
        answers: [
          {
            text: '看动画片或玩手机',
            response: '屏幕的光会让大脑以为天还亮着。试试睡前一小时，全家的手机一起去客厅“睡觉”。',
          },
          {
            text: '和大人追跑打闹',
            response: '玩得开心是好事，只是心跳快起来以后，要很久才能平静。把疯玩挪到晚饭前吧。',
          },
          {
            text: '洗澡、听故事',
            response: '已经很棒了！如果还是难入睡，多半是每晚的顺序不太固定，可以听听这一节。',
            link: { type: 'course', ids: [2001] },
          },
        ],
      },
      {
        text: '孩子的身体喜欢“猜得到”。每晚同样的三件事、同样的顺序，做上一周，困意就会准时来。',
        linkIntroduction: '这两段各一分钟，今晚就能用上：',
        link: { type: 'audio', ids: [3006, 3011] },
      },
      {
        text: '最后别忘了你自己。大人睡得好，才有耐心陪孩子慢下来。',
        linkIntroduction: '花几分钟，看看自己的身体最近怎么样：',
        link: { type: 'selfCheck', id: 1, title: '健康自检' },
      },
    ],
  },
  {
    id: 802,
    categoryId: 2,
    pictureSubject: 'vegetable',
    title: '挑食这件事，谁说了算',
    description: '大人决定吃什么，孩子决定吃多少。饭桌可以不打仗。',
    introduction: '“再吃一口”是不是你家饭桌上最常听到的话？今天我们换个办法，让你少说几句，孩子多吃几样。',
    learnerCount: 15_999,
    steps: [
      {
        question: '猜一猜，孩子接受一种新蔬菜，平均要见它几次？',
        answers: [
          { text: '两三次', response: '比这多得多，常常要十次以上。所以被拒绝三次就放弃，有点早啦。' },
          { text: '十次以上', response: '对！闻一闻、舔一舔都算数。只管端上桌，不必劝。' },
        ],
      },
      {
        text: '分工很简单：吃什么、几点吃、在哪儿吃，大人定；吃不吃、吃多少，孩子定。',
        linkIntroduction: '一个分格的盘子，能让他一眼看懂这顿饭：',
        link: {
          type: 'goods',
          id: 103,
          title: '彩虹分格餐盘 蔬果主食一眼分清',
          picture: '/static/goods/bento-box-309.png',
        },
      },
      {
        text: '别只盯着一顿饭，看一整周。记上几天，你多半会发现他吃得比你以为的全。',
        linkIntroduction: '从今天的晚饭开始记吧：',
        link: { type: 'diet' },
      },
      {
        text: '还有一招最灵：带他去买菜，让他来挑。自己挑的菜，总要给点面子。',
        linkIntroduction: '老师们在家常用的小东西，都放在这里了：',
        link: { type: 'webPage', title: '家庭好物馆', path: '/mall' },
      },
    ],
  },
  {
    id: 803,
    categoryId: 3,
    pictureSubject: 'emotion',
    title: '孩子发脾气，你是哪种家长',
    description: '一道小测试，看看你的第一反应，再学一句真正管用的话。',
    introduction:
      '积木倒了，孩子哇地一声哭出来，还把剩下的全推到了地上。别紧张，这里没有标准答案，只是看看我们的第一反应。',
    learnerCount: 9_204,
    steps: [
      {
        question: '你最可能脱口而出的是哪一句？',
        answers: [
          {
            text: '“这有什么好哭的”',
            response: '我们是想让事情变小，可孩子听到的是“我的难过不算数”。',
            link: { type: 'audio', ids: [3003] },
          },
          { text: '“别哭了，我帮你搭”', response: '哭声是停得快，只是他少了一次练习难过的机会。' },
          { text: '“搭了那么久，真可惜”', response: '就是这一句。感受被说出来，脾气就消了一半。' },
        ],
      },
      {
        text: '记住三步：蹲下来，说出他的感受，安静地陪一会儿。道理留到他平静以后再讲。',
        linkIntroduction: '想听得更细，可以从这两节课开始：',
        link: { type: 'course', ids: [2021, 2001] },
      },
      {
        text: '知道和做到之间，隔着很多次练习。一个人练容易放弃，有伴就不一样了。',
        linkIntroduction: '来和其他家长一起练十五天：',
        link: { type: 'class', id: 4, title: 'Zarvic驾照实战班' },
      },
    ],
  },
  {
    id: 804,
    categoryId: 4,
    pictureSubject: 'phone',
    title: '和孩子约定屏幕时间',
    description: '关掉电视不再哭闹的办法。帮助好友，就能解锁这一课。',
    introduction: '这一课讲怎样让孩子自己关掉屏幕。把它分享给同样头疼的朋友，帮到他们，就能解锁啦。',
    learnerCount: 4_318,
    requiredFriendCount: 8,
    steps: [
      { text: '“看二十分钟”对孩子太抽象，“看两集”才数得清。约定要用他数得清的东西。' },
      {
        question: '时间到了，谁来按下关机键？',
        answers: [
          { text: '我来', response: '下次请他来按。自己关掉的，和被人关掉的，心情完全不同。' },
          { text: '孩子自己', response: '真好。记得马上告诉他：你说到做到了。' },
        ],
      },
    ],
  },
  {
    id: 805,
    categoryId: 4,
    pictureSubject: 'habit',
    title: '把好习惯变小一点',
    description: '小到不可能失败，才坚持得下去。',
    introduction: '立过的计划总是三天就停？多半不是你不够自律，而是目标太大了。',
    learnerCount: 2_761,
    requiredFriendCount: 2,
    steps: [
      { text: '把“每天运动”改成“等水烧开时踮十下脚”。挂在一件每天都会发生的事后面，就不用靠记性。' },
      {
        text: '做完马上打一个勾。连成一串的勾，比任何奖励都让人舍不得断。',
        linkIntroduction: '现在就定一个小目标：',
        link: { type: 'goals' },
      },
    ],
  },
  {
    id: 806,
    categoryId: 2,
    pictureSubject: 'water',
    title: '今天，孩子喝够水了吗',
    description: '不用量杯，看一眼就知道。',
    introduction: '孩子玩起来就忘了喝水。教你一个不用追着喂的办法。',
    learnerCount: 873,
    hidesTippingAndContact: true,
    steps: [
      {
        question: '怎么判断孩子水喝得够不够？',
        answers: [
          { text: '等他说渴', response: '孩子常常玩到很渴了才开口。看小便更准：淡黄色就够了。' },
          { text: '看小便的颜色', response: '没错，淡黄色就够了。把水杯放在他够得着的地方，比提醒十遍都管用。' },
        ],
      },
    ],
  },
]
