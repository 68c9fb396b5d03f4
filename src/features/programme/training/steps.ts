/** The steps of the older reframe form, in which students write about a situation of their own. */
export const STEPS = [
  {
    title: '真实家庭场景',
    hint: '先记录刚刚发生的事，只写你实际观察到的情况。',
    placeholder: '例如：今天晚饭后，孩子……',
  },
  { title: '我原来怎么看', hint: '先如实记录当时的第一反应。', placeholder: '例如：我当时觉得……' },
  { title: '这种看法带来了什么', hint: '写下情绪，以及你说了或做了什么。', placeholder: '例如：我感到……，于是……' },
  { title: '背后还有什么可能', hint: '尝试从对方、情境或需要里找另一种解释。', placeholder: '例如：也许是因为……' },
  { title: '换个角度理解', hint: '给自己一个更完整、更有空间的看法。', placeholder: '例如：我可以这样理解……' },
  { title: '练习一句新的表达', hint: '写下一句你愿意尝试对家人说的话。', placeholder: '例如：我想先听听你的想法……' },
  { title: '记录实践后的结果', hint: '写下实践后你观察到的变化或新的感受。', placeholder: '例如：后来我发现……' },
]

/** Joins the answers, which are in the order of the steps, into the text of the homework. */
export const formatHomework = (answers: string[]) =>
  STEPS.map(({ title }, index) => `【${title}】\n${answers[index].trim()}`).join('\n\n')
