import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface FirstRunBackButtonProps {
  onClick: () => void;
  disabled?: boolean;
}

export function FirstRunBackButton(props: FirstRunBackButtonProps) {
  return (
    <LinkButton className="flex items-center gap-1.5" {...props} {...guideId("first-run.shared.back-btn")}>
      <Icon name="back" />
      {translate("firstRun.back")}
    </LinkButton>
  );
}
