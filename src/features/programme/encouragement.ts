/** Short texts that praise the student after a lesson or after homework. */

import { storage } from '@/platform/storage'

const HOMEWORK_TEXTS = [
  '🎉坚持学习，每一步都在靠近幸福',
  '🎁学有所获，继续为幸福加油！',
  '🌱向内持续成长，慢慢收获幸福力量',
  '🤍沉淀一份认知，从容经营各类关系',
  '💛每一次学习，都是在给自己积攒幸福',
  '🕊️坚持成长，往后的相处会越来越轻松',
  '🧡学有所得，愿你被温柔和幸福环绕',
  '📈持续精进，幸福自有答案',
  '🪜又前进一小步，收获多一分从容',
  '🎋学有所悟，继续前行',
  '🌈坚持学习，幸福可期',
  '✨又进一步，越来越好',
  '🕯️用心学习，慢慢发光',
]
const LESSON_TEXTS = [
  '🌷恭喜完成本节课，又解锁一份幸福智慧！',
  '😊又完成一课，你正在稳稳拿到属于自己的Zarvic驾照',
  '💪太棒啦！又拿下一课，幸福路上持续前进',
  '✨完成打卡，你又读懂一条幸福规律',
  '🚩又通关一课，Zarvic驾照又近一步！',
  '📖课时打卡完成，在幸福路上稳稳前行',
  '🌿又学完一课，练好相处的基本功',
  '🚗恭喜通关，继续开好幸福这趟车',
  '👍又读懂一条相处规律，为坚持的你点赞',
  '💡学到即是赚到，修好自己温暖关系',
  '🌟又完成一课，你正在慢慢成为更好的自己',
  '🚀太棒啦，又解锁新的幸福认知！',
  '⏳打卡完成，保持这份成长节奏',
  ...HOMEWORK_TEXTS, // They also suit lessons.
]

const LAST_TEXT_KEY = 'zarvic:lastCompletionEncouragement'

/** Returns a random text, but not the one that was shown last. `course` stands for a lesson, as on the server. */
export function pickCompletionEncouragement(completedItem: 'course' | 'homework'): string {
  const lastText = storage.get(LAST_TEXT_KEY)
  const allTexts = completedItem === 'homework' ? HOMEWORK_TEXTS : LESSON_TEXTS
  const candidates = allTexts.filter((text) => text !== lastText)
  const text = candidates[Math.floor(Math.random() * candidates.length)]
  storage.set(LAST_TEXT_KEY, text)
  return text
}
