import { back, getPageBelow, push, usePage, type Params } from '@/navigation'

/**
 * Returns a function that opens the list to which a lesson belongs. If the user has come from there, it goes back
 * instead of opening the list a second time.
 */
export function useOpenCatalogue(path: string, getParams?: () => Params) {
  const page = usePage()
  return () => {
    const isListBelow = getPageBelow(page)?.path === path
    return isListBelow ? back() : push(path, getParams?.())
  }
}
