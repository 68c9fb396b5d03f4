import { requireData } from '@/apis/http'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { selfCheckIntroduce } from '@/apis/selfCheck'
import { toast } from '@/platform/feedback'
import { checkSteps } from '@/services/handovers/selfCheck'
import { parseJson } from '@/utils/json'
import { toList } from '@/utils/lists'
import { ROUTES } from '../routes'

/**
 * The steps of a form for health self-checks. The server decides which steps there are and in which order, and sends
 * the paths of their pages.
 */

/** Further steps are ignored. */
const MAX_STEPS = 4

const parsePaths = ({ pageAddress = '' }: SelfCheckForm): string[] =>
  toList(parseJson<unknown[]>(pageAddress)).map(String)

/**
 * Stores the paths of the form's steps and returns them. If the server sends none, the form has the steps of the
 * previous form.
 */
export function storeStepPaths(formId: string, form: SelfCheckForm): string[] {
  const ownPaths = parsePaths(form)
  const paths = ownPaths.length ? ownPaths : (checkSteps.get().paths ?? [])
  if (paths.length) checkSteps.update({ formId, paths })
  return paths
}

/**
 * Returns the stored paths. Loads them if the user has skipped the introduction of the form, for example by opening a
 * link.
 */
export async function loadStepPaths(formId: string): Promise<string[]> {
  const stored = checkSteps.get()
  if (stored.formId === formId && stored.paths) return stored.paths
  return storeStepPaths(formId, requireData(await selfCheckIntroduce({ id: formId })))
}

/**
 * Returns the path of the page that follows `currentRoute`. After the last step, this is the page for personal data.
 * Without a `currentRoute`, returns the path of the first step.
 *
 * Returns `undefined` if the form has no steps, or if `currentRoute` isn't one of them.
 */
export function getNextPath(paths: string[], currentRoute?: string): string | undefined {
  if (!paths.length) toast('Path Error')
  if (!currentRoute) return paths.at(0)
  const steps = paths.slice(0, MAX_STEPS)
  const index = steps.indexOf(`/${currentRoute}`)
  if (index < 0) return undefined
  return steps[index + 1] ?? `/${ROUTES.personalData}`
}
