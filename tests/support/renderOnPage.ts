import { onTestFinished } from 'vitest'
import { createApp, defineComponent, h, nextTick, type Ref, type VNode } from 'vue'
import { createPage } from '@/navigation/page'
import { providePage } from '@/navigation/pageHooks'

/**
 * Renders components on an empty page, without the rest of the app. They are removed at the end of the test. To test
 * composables, or anything that opens other pages, use `runInPage` in `runInPage.ts`.
 */
export async function renderOnPage(render: () => VNode) {
  const page = createPage({ path: 'pages/any/Any', query: {} }, {})
  const app = createApp(
    defineComponent(() => {
      providePage(page)
      // Popups are teleported to the element with this id.
      return () => [h('div', { id: `layer-${page.key}` }), render()]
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

/** The props that a `v-model` passes to a component. Call this in `render`, so that the component follows the ref. */
export const bindModel = <T>(model: Ref<T>) => ({
  modelValue: model.value,
  'onUpdate:modelValue': (value: T) => {
    model.value = value
  },
})

/**
 * Returns the first button whose accessible name starts with `name`, and throws if there is none. Some buttons show
 * more text after their name, such as a count.
 */
export function getButton(name: string): HTMLButtonElement {
  const button = findButton(name)
  if (!button) throw new Error(`There is no button "${name}"`)
  return button
}

export const hasButton = (name: string) => findButton(name) !== undefined

function findButton(name: string): HTMLButtonElement | undefined {
  const buttons = [...document.querySelectorAll<HTMLButtonElement>('button, [role=button]')]
  return buttons.find((button) => getAccessibleName(button).startsWith(name))
}

const getAccessibleName = (button: Element) => (button.getAttribute('aria-label') ?? button.textContent).trim()

/** Returns the input on the page, and throws if there isn't exactly one. */
export function getInput(): HTMLInputElement {
  const inputs = document.querySelectorAll('input')
  if (inputs.length !== 1) throw new Error(`There are ${inputs.length} inputs instead of one.`)
  return inputs[0]
}

/** Dispatches an event, such as "blur", on the input without changing its text. */
export function dispatchOnInput(type: string) {
  getInput().dispatchEvent(new Event(type))
  return nextTick()
}

/** Replaces the text of the input as if the user had typed it. */
export function replaceText(text: string) {
  getInput().value = text
  return dispatchOnInput('input')
}
