import { shallowRef } from 'vue'
import { storedWords } from '@/features/shop/lexicon'
import { showModal } from '@/platform/feedback'
import { storage } from '@/platform/storage'

const KEY = 'shopHistory'
const MOST = 10

/** What was searched for, the newest first. A word that is searched for again keeps its place. */
export function useHistory() {
  const words = shallowRef(storedWords(KEY))

  function keep(now: string[]) {
    words.value = now
    if (now.length) storage.set(KEY, now)
    else storage.remove(KEY)
  }

  return {
    words,
    add(word: string) {
      if (!words.value.includes(word)) keep([word, ...words.value].slice(0, MOST))
    },
    remove: (word: string) => keep(words.value.filter((one) => one !== word)),
    async clear() {
      if (await showModal({ texts: '是否删除全部历史记录' })) keep([])
    },
  }
}
