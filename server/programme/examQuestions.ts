/** The questions of the final exam. */

export interface Question {
  /**
   * Grading looks up the student's answers by this number, so it has to be unique across both
   * types.
   */
  id: number
  type: 'select' | 'judgment'
  text: string
  /** The texts of the options. The first option has the id 1. */
  optionLabels: string[]
  /**
   * Never empty and without duplicates, since grading compares its length with the number of
   * distinct options selected. There is no partial credit: for `[1, 3]`, selecting only 1, or 1, 2
   * and 3, counts as wrong.
   */
  correctOptionIds: number[]
}

/**
 * These 20 statements and the 10 questions below make 30. A total divisible by 7, such as 28 or
 * 35, makes `exam.ts` throw when it loads.
 */
const TRUE_FALSE_STATEMENTS: Array<[statement: string, isTrue: boolean]> = [
  ['情绪没有对错，行为需要界限。', true],
  ['孩子哭闹时，应当先讲清道理。', false],
  ['接纳孩子的感受，就是答应他的要求。', false],
  ['父母先稳住自己，才帮得了孩子。', true],
  ['和别人家的孩子比较，是最好的激励。', false],
  ['夸奖具体的努力，比夸聪明更有用。', true],
  ['父母向孩子道歉会失去威信。', false],
  ['规则最好在平静时和孩子一起商定。', true],
  ['孩子撒谎，一定说明品德有问题。', false],
  ['同一件事，往往不止一种解释。', true],
  ['倾听时应尽快给出解决办法。', false],
  ['孩子的作业，首先是孩子自己的事。', true],
  ['“你总是这样”是在描述事实。', false],
  ['有限的选择能让孩子更愿意合作。', true],
  ['陪伴只看时间长短，不看是否专心。', false],
  ['犯错是孩子学习的机会。', true],
  ['孩子不说话，就说明他没有情绪。', false],
  ['说出情绪的名字，有助于孩子平静下来。', true],
  ['家人意见不同时，最好当着孩子争出输赢。', false],
  ['改变可以从一句话、一件小事开始。', true],
]

/** Questions with several options, of which one or more are correct. The first option has the id 1. */
const MULTIPLE_CHOICE_QUESTIONS: Array<[text: string, optionLabels: string[], correctOptionIds: number[]]> = [
  ['孩子因为积木倒了大哭，第一步是什么？', ['替他重新搭好', '说出他的难过', '让他别哭'], [2]],
  ['下面哪一句是在描述事实？', ['你太懒了', '你从来不收拾', '书包还在地上'], [3]],
  ['发现自己快要发火时，可以怎么做？', ['先暂停，深呼吸', '忍住继续讲道理', '翻一翻旧账'], [1]],
  ['哪一句是鼓励？', ['你真是天才', '这道题你试了三种方法', '下次必须考第一'], [2]],
  ['转念从哪里开始？', ['说服孩子', '制定惩罚', '觉察自己的第一反应'], [3]],
  ['孩子早上磨蹭，哪种说法更好？', ['先穿衣还是先刷牙？', '再不快点就不要你了', '你看看别人'], [1]],
  ['孩子考砸了，他最需要什么？', ['更多的习题', '被理解，再一起找原因', '取消所有玩耍'], [2]],
  ['好好倾听包括哪些？', ['放下手机', '随时纠正', '复述他的话', '马上评价'], [1, 3]],
  ['好的家庭规则是什么样的？', ['简单清楚', '大人也遵守', '看心情执行', '越多越好'], [1, 2]],
  ['冲突过后，怎样修复关系？', ['假装没发生', '为自己的语气道歉', '商量下次怎么办', '买礼物补偿'], [2, 3]],
]

/**
 * The order of the labels has to match the ids: 1 is 正确, 2 is 错误.
 */
const trueFalseQuestions = TRUE_FALSE_STATEMENTS.map(([statement, isTrue]) => ({
  type: 'judgment' as const,
  text: statement,
  optionLabels: ['正确', '错误'],
  correctOptionIds: [isTrue ? 1 : 2],
}))

const multipleChoiceQuestions = MULTIPLE_CHOICE_QUESTIONS.map(([text, optionLabels, correctOptionIds]) => ({
  type: 'select' as const,
  text,
  optionLabels,
  correctOptionIds,
}))

/**
 * Numbered only after joining, so statements get 1 to 20 and the others 21 to 30. Inserting a
 * question shifts all later ids.
 */
export const QUESTIONS: Question[] = [...trueFalseQuestions, ...multipleChoiceQuestions].map((question, index) => ({
  ...question,
  id: index + 1,
}))
