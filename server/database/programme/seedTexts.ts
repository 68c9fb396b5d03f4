/** The texts of the initial study records. The same `variant` always selects the same texts. */

const selectOption = <T>(options: T[], variant: number): T => options[variant % options.length]

// Homework consists of a scene, an attempt and an outcome.

const SCENES = [
  '早上出门前，孩子非要穿那双还没干的鞋，坐在门口不肯动，眼看就要迟到了。',
  '晚饭后积木塔倒了，孩子一下子哭起来，把剩下的几块也扔到了沙发底下。',
  '放学接到孩子，问什么都只说“还行”，一路上低着头踢一颗小石子。',
  '写作业写到九点半，一道应用题讲了三遍还是不会，我的嗓门已经开始往上走。',
  '说好只看一集动画片，片尾曲一响，孩子抱着遥控器说再看最后一集。',
  '两个孩子为了一支荧光笔吵起来，老大冲我喊：“你每次都向着他！”',
  '下跳棋输了一局，孩子把棋盘一推，说再也不玩了，眼圈红红的。',
  '睡前已经讲完两本书，孩子又说口渴，又说要上厕所，就是不肯关灯。',
  '在超市的玩具架前面，孩子拉着购物车不让走，旁边已经有人在看我们了。',
]
const ATTEMPTS = [
  '换了以前，我早就开始讲道理了。这次我先深呼吸了三下，蹲下来说：“你现在很不痛快，对不对？”',
  '那句“你怎么又这样”已经到了嘴边，我去厨房倒了杯水，回来只说了我看到的事，没有加一句评价。',
  '我想起课里说的先接住情绪，就挨着他坐下，什么也没问，只说：“我在这儿，你想说的时候再说。”',
  '我试着给了两个我都能接受的选择，让他自己定，然后忍住没有催，在心里默默数到了三十。',
  '头两句我还是吼了。停下来以后我说：“刚才我太大声了，我们重来一遍好不好？”',
]
const OUTCOMES = [
  '他愣了一下，过了一会儿自己靠了过来。原来他要的不是办法，是有人知道他不好受。这一点我以前真的没看见。',
  '事情没有马上解决，但家里没有吵起来。睡前他主动跟我说了很多，我才知道白天在学校还有别的委屈。',
  '前后只用了五分钟，比我平时发一顿火还快。我发现最难的不是那句话，而是开口之前先停下来的那几秒。',
  '说实话，效果一般，他还是闹了一阵。不过我自己没有被卷进去，事后也不后悔。明天再练一次，慢慢来。',
]

export const createHomeworkText = (variant: number) =>
  [SCENES, ATTEMPTS, OUTCOMES].map((texts) => selectOption(texts, variant)).join('\n')

/** Returns the draft of homework, of which only the scene has been written. */
export const selectHomeworkDraft = (variant: number) => selectOption(SCENES, variant)

/** The answers to the seven steps of the older reframe form. */
export const createReframeText = (variant: number) =>
  [
    ['真实家庭场景', selectOption(SCENES, variant)],
    ['我原来怎么看', '他就是故意跟我对着干。'],
    ['这种看法带来了什么', '我很生气，说话越来越冲。'],
    ['背后还有什么可能', '也许他累了，又不知道怎么说。'],
    ['换个角度理解', '他不是在为难我，是遇到了难处。'],
    ['练习一句新的表达', '我想先听听你是怎么想的。'],
    ['记录实践后的结果', selectOption(OUTCOMES, variant)],
  ]
    .map(([title, text]) => `【${title}】\n${text}`)
    .join('\n\n')

const CLASSMATE_COMMENTS = [
  '我家昨天也是这一幕，今晚照着试试。',
  '能停下来那几秒，真的不容易。',
  '写得好真实，给你加油！',
  '看完心里松了一点，原来不止我一个。',
  '“先停一停”，我也写在冰箱上了。',
]
export const selectClassmateComment = (variant: number) => selectOption(CLASSMATE_COMMENTS, variant)
export const REPLY_TO_CLASSMATE = '谢谢你，我们一起练。'
export const COACH_COMMENT = '你先照顾了自己的情绪，再去回应孩子，顺序对了。下次试着把感受说得再具体一点。'

const OCCUPATIONS = ['会计', '护士', '工程师', '全职带娃', '个体经营']
const FAMILIES = ['一家三口', '两个孩子，奶奶帮忙接送', '一家三口，爸爸常出差']

/** When students first took part in the programme, and how often they have repeated it. */
const STUDY_HISTORIES = [
  { firstSession: '16届', repeatCount: 2 },
  { firstSession: '20届', repeatCount: 1 },
  { firstSession: '21届新学员', repeatCount: 0 },
]
const PROBLEMS = ['一着急就忍不住吼，吼完又后悔。', '孩子越大越不愿意跟我说话。']
const CHILDREN = [
  { childAge: 7, childGrade: '一年级' },
  { childAge: 8, childGrade: '二年级' },
  { childAge: 9, childGrade: '三年级' },
]

export const createProfileFields = (studentName: string, variant: number) => ({
  name: studentName,
  teacher: '林老师',
  occupation: selectOption(OCCUPATIONS, variant),
  age: 31 + (variant % 14),
  family: selectOption(FAMILIES, variant),
  ...selectOption(STUDY_HISTORIES, variant),
  problem: selectOption(PROBLEMS, variant),
  expectation: '能心平气和地把话说完，家里多一点笑声。',
  childName: findChildName(studentName),
  ...selectOption(CHILDREN, variant),
})

/** Matches the relative in a name such as "晨晨爸爸", with the "of" (的) that some names have before it. */
const RELATIVE = /的?(妈|爸|奶奶|小姨|外婆|外公)/

/**
 * Returns the name of the child after whom a student calls themselves: 晨晨 for "晨晨爸爸". Returns `undefined` if the name
 * of the student contains no relative.
 */
function findChildName(studentName: string): string | undefined {
  const relativeIndex = studentName.search(RELATIVE)
  return relativeIndex === -1 ? undefined : studentName.slice(0, relativeIndex)
}
