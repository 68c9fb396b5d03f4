import { RequestError } from '@/apis/http'
import { usePage } from '@/navigation'
import { holdPage } from './useHandIn'

/**
 * Work that takes long before anything is handed in, such as the photos of an order: the back key offers to give it up,
 * and what was filled in stays.
 *
 *     const upload = useStoppable('上传')
 *     const filled = await upload((signal) => form.send(signal))
 */
export function useStoppable(verb: string) {
  const page = usePage()
  return async <T>(work: (signal: AbortSignal) => Promise<T>): Promise<T> => {
    const stop = new AbortController()
    const release = holdPage(page, verb, stop)
    try {
      return await work(stop.signal)
    } catch (error) {
      throw stop.signal.aborted ? new RequestError(`已停止${verb}`) : error
    } finally {
      release()
    }
  }
}
