import { shallowRef, watch } from 'vue'
import { getFansList } from '@/apis/growth'
import type { Fields } from '@/apis/http'
import type { FansPage } from '@/apis/records/referral'
import { useLedger } from '@/components/ledger/useLedger'
import { onReturn } from '@/navigation'

export function useFans(size: number, filter: () => Fields) {
  const list = useLedger({
    size,
    filter,
    ask: (page, asked) => getFansList({ ...asked, ...page }),
    rows: (answer) => answer.fansList,
  })
  onReturn(list.reload)

  // An answer without a list says nothing about the count or the permission either.
  const head = shallowRef<FansPage>()
  watch(list.summary, (answer) => {
    if (answer?.fansList) head.value = answer
  })
  return { list, head }
}
