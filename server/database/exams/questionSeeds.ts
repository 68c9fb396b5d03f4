/** Seed data: the questions of the online exam, with which users also practice. */

import { EXAM_QUESTION_TYPE, type ExamOption, type ExamQuestionType } from '../../../src/apis/records/exams'
import { getOptionLetter } from '../../../src/utils/text'

/**
 * Other code matches answers by option id and never by label. `isAnswerRight` compares the number
 * of distinct chosen ids with the length of `rightOptions`, so that list must not contain an
 * option twice.
 */
export interface Question {
  id: number
  type: ExamQuestionType
  text: string
  options: ExamOption[]
  /**
   * A subset of `options`, holding the same objects and not copies. A change to an option
   * therefore shows up in both lists.
   */
  rightOptions: ExamOption[]
}

/** The user has to choose one or more options. `rightLetters` is "AC" if the first and the third one are right. */
interface ChoiceSeed {
  text: string
  options: string[]
  /**
   * The order of the letters doesn't matter, but at least one has to belong to an option. A letter
   * beyond the last option is ignored without an error: "AE" with four options leaves only the
   * first one right.
   */
  rightLetters: string
}

/** The user has to decide whether the sentence is true. */
interface TrueFalseSeed {
  text: string
  /**
   * The mere presence of this key marks the seed as a true-or-false question, so it has to be
   * written out even when it is `false`.
   */
  isTrue: boolean
}

/** Tests rely on the answers to the first two questions. */
const QUESTION_SEEDS: Array<ChoiceSeed | TrueFalseSeed> = [
  {
    text: '3至5岁的孩子，每天（含午睡）建议睡多久？',
    rightLetters: 'B',
    options: ['7至8小时', '10至13小时', '14至17小时', '越久越好'],
  },
  {
    text: '下列哪些做法有助于孩子入睡？',
    rightLetters: 'ABD',
    options: ['固定上床时间', '睡前调暗灯光', '睡前看动画片', '睡前读一个故事'],
  },
  { text: '果汁可以完全代替新鲜水果。', isTrue: false },
  {
    text: '纯母乳喂养的婴儿，一般从什么时候开始添加辅食？',
    rightLetters: 'C',
    options: ['满2个月', '满3个月', '满6个月', '满12个月'],
  },
  { text: '下列哪些食物富含钙？', rightLetters: 'AC', options: ['牛奶', '白米饭', '豆腐', '西瓜'] },
  { text: '每天两小时的户外活动有助于预防近视。', isTrue: true },
  {
    text: '孩子大哭时，家长首先应该怎么做？',
    rightLetters: 'A',
    options: ['接纳情绪，陪在身边', '马上讲道理', '转身离开', '答应所有要求'],
  },
  {
    text: '读写姿势的“三个一”指的是什么？',
    rightLetters: 'ABC',
    options: ['眼离书本一尺', '胸离桌沿一拳', '手离笔尖一寸', '一次写一小时'],
  },
  { text: '乳牙迟早要换，龋坏了不用治疗。', isTrue: false },
  { text: '用流动水和肥皂洗手，至少要搓洗多久？', rightLetters: 'C', options: ['5秒', '10秒', '20秒', '5分钟'] },
  {
    text: '下列哪些属于积极倾听？',
    rightLetters: 'BCD',
    options: ['边看手机边回应', '看着孩子的眼睛', '复述孩子的意思', '说出孩子的感受'],
  },
  { text: '1岁以内的婴儿不应吃蜂蜜。', isTrue: true },
  {
    text: '孩子被热水烫伤，第一步应该做什么？',
    rightLetters: 'B',
    options: ['涂牙膏', '用流动的凉水冲洗', '挑破水疱', '抹酱油'],
  },
  {
    text: '哪些食物容易让3岁以下的孩子噎住？',
    rightLetters: 'ABD',
    options: ['整粒坚果', '果冻', '南瓜泥', '整颗葡萄'],
  },
  { text: '孩子发烧时，应该多盖被子捂汗。', isTrue: false },
  { text: '成年人每天的食盐摄入量不宜超过多少？', rightLetters: 'A', options: ['5克', '10克', '15克', '20克'] },
  {
    text: '下列哪些做法有助于改善挑食？',
    rightLetters: 'AC',
    options: ['让孩子参与备餐', '追着喂饭', '少量多次尝试新食物', '用零食作奖励'],
  },
  { text: '表扬孩子具体的努力，比笼统地夸聪明更有帮助。', isTrue: true },
  {
    text: '学龄儿童每天应累计进行多久的中高强度活动？',
    rightLetters: 'D',
    options: ['10分钟', '20分钟', '30分钟', '至少60分钟'],
  },
  { text: '一个好的习惯目标有哪些特点？', rightLetters: 'ABC', options: ['具体', '容易开始', '可以记录', '越多越好'] },
  { text: '孩子流鼻血时，应该让他把头向后仰。', isTrue: false },
  { text: '孩子日常最好的饮品是什么？', rightLetters: 'C', options: ['碳酸饮料', '奶茶', '白开水', '乳酸菌饮料'] },
  { text: '下列哪些食物是铁的良好来源？', rightLetters: 'AB', options: ['瘦牛肉', '动物肝脏', '黄瓜', '苹果'] },
  { text: '幼儿乘坐汽车应使用儿童安全座椅。', isTrue: true },
  {
    text: '下列哪一句属于“我信息”的表达？',
    rightLetters: 'D',
    options: ['你怎么总是这样', '再不收拾就扔掉', '看看别人家的孩子', '玩具在地上，我担心有人绊倒'],
  },
  {
    text: '开家庭会议时，哪些做法是合适的？',
    rightLetters: 'ACD',
    options: ['轮流发言', '由家长一人决定', '从互相感谢开始', '一起想办法'],
  },
  { text: '普通感冒都需要服用抗生素。', isTrue: false },
  {
    text: '孩子应该从什么时候开始刷牙？',
    rightLetters: 'A',
    options: ['第一颗乳牙萌出后', '满3岁', '上小学后', '换牙以后'],
  },
  {
    text: '哪些做法可以减少孩子的屏幕时间？',
    rightLetters: 'ABD',
    options: ['吃饭时不看屏幕', '卧室不放电子设备', '哭闹时给手机', '家长以身作则'],
  },
  { text: '每个孩子的发育节奏不同，应结合生长曲线持续观察。', isTrue: true },
]

/**
 * Ids follow the position in `QUESTION_SEEDS`, so the 30 seeds get 501 to 530. A seed inserted in
 * the middle shifts the ids of all later questions and their options.
 */
const FIRST_QUESTION_ID = 501

/**
 * Built once when the module loads, and then shared by the question banks of all databases. Nobody
 * may change this array in place: `replaceQuestions` reverses a copy for that reason.
 */
export const INITIAL_QUESTIONS = QUESTION_SEEDS.map((seed, index): Question => {
  const id = FIRST_QUESTION_ID + index
  // Tests for the key and not for its value, since `seed.isTrue` would send false sentences down
  // the wrong branch.
  return 'isTrue' in seed ? createTrueFalseQuestion(id, seed) : createChoiceQuestion(id, seed)
})

function createTrueFalseQuestion(id: number, { text, isTrue }: TrueFalseSeed): Question {
  const options = createOptions(id, ['正确', '错误'])
  // Relies on the order of the two labels above. The third seed is false, so question 503 gets the
  // options 5030 and 5031, and 5031 is the right one.
  const [trueOption, falseOption] = options
  return { id, type: EXAM_QUESTION_TYPE.TRUE_FALSE, text, options, rightOptions: [isTrue ? trueOption : falseOption] }
}

function createChoiceQuestion(id: number, { text, options: labels, rightLetters }: ChoiceSeed): Question {
  const options = createOptions(id, labels)
  // Keeps the order of the options, whatever the order of the letters. For question 502, "ABD"
  // selects the indexes 0, 1 and 3, which are the options 5020, 5021 and 5023.
  const rightOptions = options.filter((_, index) => rightLetters.includes(getOptionLetter(index)))
  // The type follows from the number of right options, so adding a second letter to a seed is
  // enough to turn a single choice into a multiple choice.
  const type = rightOptions.length > 1 ? EXAM_QUESTION_TYPE.MULTIPLE : EXAM_QUESTION_TYPE.SINGLE
  return { id, type, text, options, rightOptions }
}

/** The options of question 501 have the ids 5010, 5011 and so on. */
function createOptions(questionId: number, labels: string[]): ExamOption[] {
  // Ids stay unique across questions only up to ten options. An eleventh option of question 501
  // would get 5020, which is the first option of question 502.
  return labels.map((label, index) => ({ id: questionId * 10 + index, label }))
}
