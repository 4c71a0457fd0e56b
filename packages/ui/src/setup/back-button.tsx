import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

export function FirstRunBackButton(props: { onClick: () => void; disabled?: boolean }) {
  return (
    <LinkButton className="flex items-center gap-1.5" {...props} guide="first-run.shared.back-btn">
      <Icon name="back" />
      {translate("common.back")}
    </LinkButton>
  );
}
