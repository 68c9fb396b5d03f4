import { back, pageBelow, push, usePage, type Params } from '@/navigation'

/** The way to the list of a series: back where the member came from it, else onward. */
export function useCatalogue(path: string, params?: () => Params) {
  const page = usePage()
  return () => (pageBelow(page)?.path === path ? back() : push(path, params?.()))
}
