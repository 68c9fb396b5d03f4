import { shallowRef } from 'vue'
import { CONSULTEE_EXISTS, ENTRY_STATE } from '@/apis/records/archives'
import { useAction, useCover, useLater } from '@/habits'
import { onBackPress } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import type { Entry } from './useEntry'

/** The ways in which an entry leaves its page: submitted, kept as a draft, or given up. */
export function useSending(entry: Entry) {
  const cover = useCover()
  const later = useLater()
  const submitted = shallowRef(false)
  const leaving = shallowRef(false)

  /** One write at a time, and none once the entry is filed. */
  const write = useAction((run: () => Promise<unknown>) => (submitted.value ? undefined : run()))

  async function send(id = entry.consulteeId()) {
    const uncover = cover('正在提交...')
    try {
      return await entry.save(await entry.uploaded(), { enable: ENTRY_STATE.SUBMITTED, id })
    } finally {
      uncover()
    }
  }

  /** The id of a consultee who exists already counts for that one resend. */
  async function file(id = entry.consulteeId()): Promise<void> {
    const saved = await send(id)
    if (saved?.state === CONSULTEE_EXISTS) {
      const texts = '该咨询者已存在，是否在该咨询者档案中新增数据'
      if (await showModal({ title: '温馨提示', texts })) await file(saved.id)
      return
    }
    toast(id ? '添加成功' : '新建成功')
    submitted.value = true
    later(1500, goOn)
  }

  async function saveDraft() {
    try {
      await entry.save(entry.written(), { enable: ENTRY_STATE.DRAFT })
      // Whoever gave up waiting has gone back already.
      if (leaving.value) void goOn()
    } finally {
      leaving.value = false
    }
  }

  onBackPress(() => {
    if (submitted.value) return false
    if (write.running.value) return true
    leaving.value = entry.holdsSomething()
    return leaving.value
  })

  return {
    busy: write.running,
    leaving,
    submit: () => write(async () => entry.check() && file()),
    keepDraft: () => write(saveDraft),
    giveUp() {
      leaving.value = false
      void goOn()
    },
  }
}
