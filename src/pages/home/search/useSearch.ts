import { ref, shallowRef, watch } from 'vue'
import { required, untold } from '@/apis/http'
import type { Option, SearchAnswer, SearchHit } from '@/apis/records/catalogue'
import { getSearchCourseList, searchForMain } from '@/apis/study'
import type { Found } from '@/components/search/found'
import { useRecord } from '@/habits'
import { toast } from '@/platform/feedback'

type Hits = Found<SearchHit> & Pick<SearchAnswer, 'categoryPojoList'>

async function byWord(word: string): Promise<Hits> {
  const { searchResultList: rows = [], ...others } = required(await searchForMain({ searchKey: word }))
  return { ...others, rows, word }
}

async function byCategory({ code, value = '' }: Partial<Option>): Promise<Hits> {
  const { searchResultList = [], total } = required(await getSearchCourseList({ categoryId: code }))
  return { rows: searchResultList.map((hit) => ({ ...hit, type: 'course' })), total, word: value }
}

/** The search by word or by hot category. Asked without a word, the server only names the hot categories. */
export function useSearch() {
  const text = ref('')
  const showsResults = ref(false)
  const hot = shallowRef<Array<Partial<Option>>>([])

  let ask = () => byWord('')
  const found = useRecord(() => ask())
  watch(found.data, (answer) => {
    hot.value = answer?.categoryPojoList ?? hot.value
  })
  // Beside what stays on screen a failure would go unnoticed.
  watch(found.failure, (failure) => {
    if (failure && (showsResults.value ? found.data.value : hot.value.length)) toast(untold(failure))
  })

  function run(next: typeof ask) {
    ask = next
    if (!showsResults.value) found.data.value = undefined
    return found.reload()
  }

  return {
    text,
    showsResults,
    hot,
    found,
    search(word: string) {
      text.value = word
      void run(() => byWord(word))
      showsResults.value = true
    },
    async browse(category: Partial<Option>) {
      if (!category.code) return
      const before = text.value
      const answer = await run(() => byCategory(category))
      if (!answer || text.value !== before) return
      text.value = answer.word
      if (answer.rows.length) showsResults.value = true
      else toast('暂无内容')
    },
    clear() {
      showsResults.value = false
      void run(() => byWord(''))
    },
  }
}
