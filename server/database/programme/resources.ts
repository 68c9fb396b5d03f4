/**
 * What students open in the class programme, apart from lessons: meetings and reframe scenes, by their resource ids,
 * and the questionnaire. The lessons are in `lessons/lessons.ts`.
 */

import type { QuestionnaireQuestion } from '@/apis/records/practice'
import type { Complete } from '../../core/endpoints'
import { HOUR } from '../../core/time'

interface Meeting {
  title: string
  /** A part of the path of the cover picture. */
  coverTopic: string
  speaker: string
}
export const MEETINGS: Record<number, Meeting> = {
  9101: { title: '开营班会：为什么当父母也要考驾照', coverTopic: 'family', speaker: '林老师' },
  9102: { title: '直播答疑：话到嘴边，怎么换一种说法', coverTopic: 'talk', speaker: '林老师' },
  9103: { title: '结业班会：带着驾照上路', coverTopic: 'nature', speaker: '林老师' },
}
export const MEETING_DURATION = 1.5 * HOUR

/** Where students find the link to a meeting. */
export const MEETING_PLACE = '本班学习群 · 群公告里的会议入口'

/**
 * A family scene for an exercise called reframing: parents read how somebody first reacted to a child, look for another
 * explanation of what the child did, and then find better words. The names of the fields are those that the app expects.
 */
interface ReframeScene {
  title: string
  categoryName: string
  sceneDescription: string
  /** How somebody first reacted. Some scenes have a list of thoughts instead. */
  firstReactionText: string | undefined
  firstReactions: string[] | undefined
  /** An example of another explanation. */
  possibilityReference: string
  /** An example of better words. */
  expressionReference: string
  /** Something to try at home. */
  actionText: string
}
export const REFRAME_SCENES: Record<number, ReframeScene> = {
  9201: {
    title: '叫了三遍，还在看电视',
    categoryName: '生活习惯',
    sceneDescription: '饭菜已经上桌，你叫了三遍“吃饭了”。孩子盯着电视，头也不回地说：“等一下。”',
    firstReactionText: undefined,
    firstReactions: ['他就是故意不理我！', '再这样下去还怎么管'],
    possibilityReference: '故事正到最紧张的地方，他还不太会让自己停下来。隔着一个房间的话，他也许真的没有听进去。',
    expressionReference: '这一集还有几分钟？看完你来关，我们等你一起吃。',
    actionText: '今天有事要说时，先走到孩子身边，等他看着你再开口。',
  },
  9202: {
    title: '试卷藏在书包最底下',
    categoryName: '学习',
    sceneDescription: '整理书包时，你翻出一张揉皱的数学试卷，68分。孩子昨天还说：“卷子没发。”',
    firstReactionText: '考得差也就算了，居然还学会撒谎了。',
    firstReactions: undefined,
    possibilityReference: '他自己也很难过，又怕看见我失望的脸。藏起来，是他眼下想得到的唯一办法。',
    expressionReference: '我看到卷子了。这两天你一个人揣着它，挺不好受的吧？',
    actionText: '今晚告诉孩子一件你小时候考砸的事，只讲故事，不讲道理。',
  },
  9203: {
    title: '奶奶又偷偷给了糖',
    categoryName: '隔代养育',
    sceneDescription: '说好了晚饭前不吃零食。你下班进门，看见孩子嘴里含着糖，奶奶正把糖纸往口袋里塞。',
    firstReactionText: '我立的规矩，她从来不当回事。',
    firstReactions: undefined,
    possibilityReference: '她带了一整天，孩子闹的时候没有别的办法。给一颗糖，也是她疼孩子的方式。',
    expressionReference: '妈，今天辛苦了。他饭前喊饿的话，冰箱里有我切好的苹果。',
    actionText: '向帮你带孩子的人，具体地道一次谢。',
  },
}

export interface Question extends Complete<Omit<QuestionnaireQuestion, 'value'>> {
  /** The options. */
  value: string[] | undefined
}
interface Questionnaire {
  title: string
  description: string
  topics: Question[]
}
export const QUESTIONNAIRE: Questionnaire = {
  title: '这一段学得怎么样',
  description: '大约两分钟。你的回答会帮助教练安排后面的课程。',
  topics: [
    {
      id: 1,
      type: 'radio',
      required: 1,
      title: '你通常在什么时候学习？',
      value: ['早上出门前', '午休的时候', '孩子睡着以后'],
    },
    {
      id: 2,
      type: 'checkbox',
      required: 1,
      title: '哪些方法，你已经在家里用过了？',
      value: ['蹲下来说话', '替孩子说出感受', '给两个都行的选择', '发火前先停一停'],
    },
    { id: 3, type: 'score', required: 1, title: '“最近我和孩子说话更心平气和了。”', value: undefined },
    { id: 4, type: 'text', required: 0, title: '还有什么想对教练说的？', value: undefined },
  ],
}
