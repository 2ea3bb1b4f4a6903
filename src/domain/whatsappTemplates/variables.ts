/** "$(name)" or "{{name}}". With names of any length, a hostile text would be read to its end from each of its signs. */
const variables = /\$\(([^)]{0,200})\)|\{\{([^}]{0,200})\}\}/g

const nameOf = (round?: string, curly?: string) => (round ?? curly ?? '').trim()

/** Names that would reach into the works of the language, wherever they come from. */
export const isSafeVariableName = (name: string): boolean =>
  name !== '' && !['__proto__', 'prototype', 'constructor'].includes(name)

export const findTemplateVariables = (text: string): string[] =>
  Array.from(text.matchAll(variables), ([, round, curly]) => nameOf(round, curly)).filter(isSafeVariableName)

export type TemplateValues = Readonly<Record<string, string>>

/** A variable without a value stays as its name, so that it is seen that one is missing. */
export const fillTemplateVariables = (text: string, values: TemplateValues): string =>
  text
    .replace(variables, (_, round?: string, curly?: string) => {
      const name = nameOf(round, curly)
      return (Object.hasOwn(values, name) && values[name]) || name
    })
    .replace(/<br\s*(?:\/\s*)?>/gi, '\n')
