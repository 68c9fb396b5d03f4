/**
 * The transcript of the one recorded class meeting. The video of the meeting shows each paragraph as one slide. So
 * after a change here, create the video again: `npx tsx server/media/make/meeting.mjs`.
 */

/** How long the video shows each paragraph. */
export const PARAGRAPH_SECONDS = 5
const TEACHER = '林老师'

interface Chapter {
  /** The emoji on the slides, by its name in the icon set `fluent-emoji-flat`. */
  emojiName: string
  title: string
  /** The teacher says the paragraphs that have no speaker. */
  paragraphs: Array<string | { speaker: string; text: string }>
}

const CHAPTERS: Chapter[] = [
  {
    emojiName: 'waving-hand',
    title: '睡眠答疑晚间班会',
    paragraphs: [
      { speaker: '班长', text: '大家晚上好，能听到的请挥挥手。' },
      '晚上好。今天我们聊聊这一周的睡前作业。',
      '我看了每一份打卡，问得最多的有七件事。',
      '我们一件一件说，有问题随时开麦。',
      { speaker: '班长', text: '今晚有回放，哄睡的家长不用着急。' },
    ],
  },
  {
    emojiName: 'alarm-clock',
    title: '几点上床才合适',
    paragraphs: [
      { speaker: '糖糖妈', text: '孩子五岁，九点半上床算晚吗？' },
      '先看早上几点起，再往前倒推。',
      '学龄前的孩子，一天要睡十到十三个小时。',
      { speaker: '糖糖妈', text: '那我们得提前半个小时。' },
      '别一次提前太多。每三天提前十分钟就好。',
    ],
  },
  {
    emojiName: 'mobile-phone-off',
    title: '睡前的屏幕',
    paragraphs: [
      { speaker: '晨晨爸爸', text: '一关动画片就哭，怎么办？' },
      '开始之前就约好看几集，让他自己来关。',
      '睡前一小时，全家的手机都放到客厅。',
      { speaker: '晨晨爸爸', text: '原来最难的是我自己。' },
      '是的。孩子看的是我们怎么做。',
    ],
  },
  {
    emojiName: 'open-book',
    title: '固定的睡前仪式',
    paragraphs: [
      '洗澡、刷牙、读书、关灯，每天顺序一样。',
      '整个过程不要超过半个小时。',
      { speaker: '暖暖', text: '她总说再读一本，没完没了。' },
      '上床前让她挑好两本，读完就是信号。',
      { speaker: '暖暖', text: '好，今晚就让她自己挑。' },
    ],
  },
  {
    emojiName: 'teddy-bear',
    title: '怕黑和分床',
    paragraphs: [
      { speaker: '橙子妈妈', text: '分床一周了，半夜还是跑过来。' },
      '这很正常。安静地陪他走回去就好。',
      '留一盏暖色的小夜灯，再找个玩偶作伴。',
      '不要笑话他的害怕，先说一句我知道。',
      '早上记得夸他，哪怕只多睡了一小时。',
    ],
  },
  {
    emojiName: 'glass-of-milk',
    title: '晚饭和夜宵',
    paragraphs: [
      { speaker: '豆豆的外婆', text: '睡前喊饿，要不要给吃的？' },
      '晚饭和上床之间，最好隔两个小时。',
      '真的饿了，就喝半杯温牛奶。',
      { speaker: '豆豆的外婆', text: '喝完还要再刷牙吧？' },
      '对，刷完牙就只喝白水了。',
    ],
  },
  {
    emojiName: 'sun-with-face',
    title: '白天决定夜晚',
    paragraphs: [
      '起床先拉开窗帘，让身体知道天亮了。',
      '每天在户外跑够两个小时。',
      { speaker: '大海爸爸', text: '幼儿园午睡太久，晚上不困。' },
      '和老师商量一下，下午三点前叫醒他。',
      '周末也别晚起超过一个小时。',
    ],
  },
  {
    emojiName: 'stethoscope',
    title: '什么时候看医生',
    paragraphs: [
      { speaker: '秋水', text: '孩子打呼噜，是睡得香吗？' },
      '偶尔感冒鼻塞，不用太担心。',
      '如果经常张着嘴睡，还会憋气，就要看医生。',
      '可以先录一段视频，带去耳鼻喉科。',
      { speaker: '秋水', text: '明白了，我这周就去挂号。' },
    ],
  },
  {
    emojiName: 'crescent-moon',
    title: '本周的作业',
    paragraphs: [
      '这周只做一件事：和孩子画一张睡前流程图。',
      '贴在床头，做完一步就让他贴一颗星。',
      '没做到也没关系，第二天接着来。',
      { speaker: '班长', text: '作业周日晚上九点前提交。' },
      '今天就到这里，祝大家都睡个好觉。',
    ],
  },
]

/** All paragraphs, each with the emoji and the title of its chapter. */
export const transcript = CHAPTERS.flatMap(({ emojiName, title, paragraphs }) =>
  paragraphs.map((paragraph) => {
    const { speaker, text } = typeof paragraph === 'string' ? { speaker: TEACHER, text: paragraph } : paragraph
    return { emojiName, chapterTitle: title, speaker, text }
  }),
)
