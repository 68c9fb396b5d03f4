import { onTestFinished } from 'vitest'
import { createApp, defineComponent, h, nextTick, type Ref, type VNode } from 'vue'
import { createPage, providePage } from '@/navigation/page'

/**
 * Renders components on an empty page, without the rest of the app. They are removed at the end of the test. To test composables,
 * or anything that opens other pages, use `runInPage`.
 */
export async function renderOnPage(render: () => VNode) {
  const page = createPage({ path: 'pages/any/Any', query: {} }, {})
  const app = createApp(
    defineComponent(() => {
      providePage(page)
      const layerForPopups = () => h('div', { id: `layer-${page.key}` })
      return () => [layerForPopups(), render()]
    }),
  )
  const container = document.body.appendChild(document.createElement('div'))
  app.mount(container)
  onTestFinished(() => {
    app.unmount()
    container.remove()
  })
  await nextTick()
}

/** The props that a `v-model` passes to a component. */
export const bindModel = <T>(model: Ref<T>) => ({
  modelValue: model.value,
  'onUpdate:modelValue': (value: T) => {
    model.value = value
  },
})

/** Returns the first button whose accessible name starts with `name`, and throws if there is none. */
export function getButton(name: string): HTMLButtonElement {
  const buttons = [...document.querySelectorAll<HTMLButtonElement>('button, [role=button]')]
  const button = buttons.find((candidate) => getName(candidate).startsWith(name))
  if (!button) throw new Error(`There is no button "${name}"`)
  return button
}
/** Returns whether `getButton` would find a button. Only elements with `role=button` are ignored here. */
export const hasButton = (name: string) =>
  [...document.querySelectorAll('button')].some((button) => getName(button).startsWith(name))
const getName = (button: Element) => (button.getAttribute('aria-label') ?? button.textContent).trim()

/** The only input on the page. */
export const getInput = () => document.querySelector('input')!

/** Sends an event, such as "blur", to the input without changing its text. */
export function sendInputEvent(type: string) {
  getInput().dispatchEvent(new Event(type))
  return nextTick()
}

/** Replaces the text of the input, and sends the event that follows when a user types. */
export function typeText(text: string) {
  getInput().value = text
  return sendInputEvent('input')
}
