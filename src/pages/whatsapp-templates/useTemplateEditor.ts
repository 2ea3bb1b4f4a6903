import { computed, ref, watch } from 'vue'
import { channelApi } from '@/api/channels'
import { createOnce } from '@/core/createOnce'
import { useEdit } from '@/core/useEdit'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { readList } from '@/domain/whatsappTemplates/template'
import {
  buildTemplateRequest,
  type TemplateForm,
  type TemplateRequest,
  templateToForm,
  validateTemplateForm,
} from './form'
import { type BusinessAccount, readGlobalVariables, readTemplates } from './lists'
import { phoneRejectedText, templateText } from './texts'

/** Manages the form for a new or a stored template. Colleagues may change a stored template at the same time. */
export function useTemplateEditor(opened: TemplateForm) {
  const variables = useLoad(readGlobalVariables)

  const edit = useEdit(opened, {
    read: async ({ custSpaceId, templateCode, language }) =>
      (await readTemplates(custSpaceId))
        .map(templateToForm)
        .find((one) => one.templateCode === templateCode && one.language === language),
    write: (form) =>
      channelApi.updateAliChatappTemplate({
        ...buildTemplateRequest(form, variables.answer),
        templateCode: form.templateCode,
      }),
    shared: ['headerText', 'body', 'footer'],
  })
  const form = edit.values

  const create = createOnce(
    (request: TemplateRequest) => channelApi.createAliChatappTemplate(request),
    async ({ custSpaceId }) =>
      (await readTemplates(custSpaceId)).map(({ id, name, language, raw }) => ({
        id,
        name,
        language,
        componentsJson: JSON.stringify(readList(raw.componentsJson)),
      })),
  )
  const submitting = useWrite(
    async () => (opened.templateCode ? edit.save() : create(buildTemplateRequest(form, variables.answer))),
    { about: () => form.name, record: () => ['template', opened.templateCode] },
  )

  const problem = ref('')
  const forgetProblem = () => {
    problem.value = ''
    if (!submitting.busy) submitting.error = ''
  }
  // Run `forgetProblem` at once (`sync`). A save may write a colleague's changes into the form and then fail. If this
  // function ran later, it would remove the new error message.
  watch(form, forgetProblem, { flush: 'sync' })

  /** Returns whether the template was submitted for review. */
  async function submit(accounts: readonly BusinessAccount[]): Promise<boolean> {
    forgetProblem()
    const found = validateTemplateForm(form, accounts)
    problem.value = found && templateText(found)
    return !found && Boolean(await submitting.run())
  }

  return {
    edit,
    form,
    variables,
    problem,
    submitting,
    submit,
    error: computed(() => problem.value || phoneRejectedText(submitting.error)),
  }
}
